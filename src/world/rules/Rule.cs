namespace Orvane.World;

/// <summary>What the world does with one kind of request.</summary>
internal interface IRule
{
    Type Request { get; }

    /// <exception cref="Refusal">It does not do it.</exception>
    Answer Play(Request request, Turn turn);
}

/// <inheritdoc/>
internal abstract class Rule<T> : IRule where T : Request
{
    Type IRule.Request => typeof(T);

    Answer IRule.Play(Request request, Turn turn) => Play((T)request, turn);

    protected abstract Answer Play(T request, Turn turn);
}

/// <summary>The body of a reply, or the news that there is to be none.</summary>
/// <param name="Info">A number that some replies carry beside their body.</param>
internal readonly record struct Answer(byte[]? Body, int Info = 0)
{
    /// <summary>A document that says "nothing". An empty body would be no document.</summary>
    public static readonly byte[] Nothing = [0xC0];

    /// <summary>It is done, and there is no more to say.</summary>
    public static Answer Done => new(Nothing);

    /// <summary>The client does not wait for an answer, and would take it for another one's.</summary>
    public static Answer None => default;

    public static Answer Of<T>(T body) => new(SerializerExtension.Serialize(body));
}
