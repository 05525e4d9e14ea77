namespace Orvane;

/// <summary>A notification's body that can take anything along.</summary>
public class BaseVO
{
    public object? Extra { get; set; }
}

public class IndexVO : BaseVO
{
    public int Index { get; set; }
}

public class StringVO : BaseVO
{
    public string? message { get; set; }
}
