namespace Orvane.Protocol;

/// <summary>Something from outside, a message or a file, is not what it should be.</summary>
public sealed class ProtocolException(string message, Exception? inner = null) : Exception(message, inner);
