namespace Orvane.Engine;

/// <summary>Shows a sprite of an atlas by its name. Another name keeps the size.</summary>
public sealed class Sprite : ImageWidget, IChecked
{
    private string? atlasName;
    private string? spriteName;
    private Picture? shown;
    private bool isFound;

    /// <summary>The atlas in which the sprite is looked up.</summary>
    public string? atlas
    {
        get => atlasName;
        set
        {
            if (atlasName == value) return;

            atlasName = value;
            Find();
        }
    }

    /// <summary>The sprite's name, read back as state. An unknown one shows nothing.</summary>
    public string? sprite
    {
        get => spriteName;
        set
        {
            if (spriteName == value) return;

            spriteName = value;
            Find();
        }
    }

    internal override Picture? Shown
    {
        get
        {
            if (isFound) return shown;

            isFound = true;
            shown = string.IsNullOrEmpty(atlasName) || string.IsNullOrEmpty(spriteName) ? null : Assets.Sprite(atlasName, spriteName);
            return shown;
        }
    }

    string? IChecked.FindFault() =>
        string.IsNullOrEmpty(atlasName) || string.IsNullOrEmpty(spriteName) || Assets.HasSprite(atlasName, spriteName)
            ? null
            : $"there is no sprite {spriteName} in the atlas {atlasName}{Assets.Library.Near($"atlas/{atlasName}/{spriteName}")}";

    private void Find()
    {
        if (shown is not null) (Width, Height) = (Width, Height);
        isFound = false;
        Redraw();
    }
}
