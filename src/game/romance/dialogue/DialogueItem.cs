/*
 * Writes texts into the cells among a pooled row's children, addressed by position.
 */
namespace Orvane;

/// <summary>A row of texts.</summary>
public sealed class DialogueItem : BasePoolItem
{
    private LazyProperty<BaseCell[]> cells = null!;

    /// <summary>
    /// Counts from zero; an index without a cell throws.
    /// </summary>
    public void SetContent(string text, int index) => cells.property![index].SetContent(text);

    protected override void InitialAction() => cells = new LazyProperty<BaseCell[]>(() =>
    {
        var found = Node.OnChildren<BaseCell>().ToArray();
        foreach (var cell in found) cell.Initial();
        return found;
    });
}
