namespace Orvane;

/// <summary>A window that the pop-up layer shows and hides.</summary>
public interface IPopWindow
{
    void Pop();

    void Push();

    void SetDepth(int depth);

    void Initial(object? extra);
}

/// <summary>What lies under a window and stops touches.</summary>
public interface IBlocker
{
    void Show();

    void Hide();

    void SetDepth(int depth);

    void Initial();
}
