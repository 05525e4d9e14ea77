using Orvane.Engine;

namespace Orvane;

public static class WidgetSpriteExpand
{
    /// <summary>Shows another sprite, if it is another one.</summary>
    public static void EXP_SetSprite(this Sprite sprite, string spriteName, string? atlas = null)
    {
        if (atlas is not null && sprite.atlas != atlas) sprite.atlas = atlas;
        if (sprite.sprite != spriteName) sprite.sprite = spriteName;
    }
}
