using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>Shows an obstacle in its stage of damage.</summary>
public sealed class HinderLook : PieceLook
{
    private const string Nothing = "touming";
    private const int Half = BoardPlaces.CellSize / 2;
    private const int OnTop = 60;
    private const int Underneath = 10;
    private const float SwingTime = 0.2f;

    /// <summary>In which an hourglass is turned over.</summary>
    internal const float TurnTime = 0.4f;

    // The light round a statue is wider than the statue.
    private const float LightWidth = 1.22f;
    private const float LightHeight = 1.42f;

    private int stage;

    public Sprite picture { get; set; } = null!;

    /// <summary>A statue, larger than a cell.</summary>
    public PictureWidget bottom { get; set; } = null!;

    /// <summary>Behind a statue that has been found.</summary>
    public PictureWidget light { get; set; } = null!;

    public Skeleton figure { get; set; } = null!;

    /// <summary>The ball that a rune waits for, seen beside the one that covers it.</summary>
    public Sprite sign { get; set; } = null!;

    public HinderItem? obstacle { get; private set; }

    /// <summary>What is seen. The obstacle itself may be something else already.</summary>
    internal PieceKind Kind { get; private set; } = null!;

    internal Vector3 Place => BoardPlaces.Of(obstacle!.Cell) + Kind.Layer switch
    {
        Layer.RowWall => new Vector3(0, Half, 0),
        Layer.ColumnWall => new Vector3(Half, 0, 0),
        Layer.Bottom => new Vector3((Kind.Columns - 1) * Half, (1 - Kind.Rows) * Half, 0),
        _ => Vector3.Zero,
    };

    internal void Take(HinderItem shown, Node top)
    {
        Lie(top);
        (obstacle, Kind) = (shown, shown.info);
        shown.Look = this;
        stage = 0;
        Tween.Kill(this);
        Node.Position = Place;
        Node.Scale = Vector3.One;
        var data = Kind.Code switch { EquItem.FUT_ID => "FUT", HinderItem.JUMP_MONSTER_ID => "mst001", _ => "" };
        Raise(isUp: false);
        figure.Node.Active = data.Length > 0;
        bottom.Node.Active = Kind.Layer == Layer.Bottom;
        bottom.Depth = Underneath;
        light.Node.Active = false;
        Node.Angle = Kind.Layer == Layer.RowWall ? -90 : 0;
        if (bottom.Node.Active)
        {
            bottom.Picture = GM.asset.getTexture(Kind.Sprites[0], "hinderpic");
            bottom.MakePixelPerfect();
        }

        if (data == "FUT")
        {
            Play(data, "Fut1", loop: false);
            figure.PlayNext("Fut1DJ", loop: true);
        }
        else if (data.Length > 0)
        {
            Play(data, "idle");
        }

        picture.sprite = bottom.Node.Active || data.Length > 0 ? Nothing
            : Kind.Blood == 0 ? Kind.Sprites[Dice.Next(0, Kind.Sprites.Length)] : Kind.Sprites[0];
        picture.MakePixelPerfect();
        picture.Alpha = 1;
        if (Kind.IsRune) sign.sprite = $"runeball{Kind.Color}";
        Node.Active = true;
    }

    /// <summary>Above everything else while it flies.</summary>
    internal void Raise(bool isUp)
    {
        Float(isUp);
        figure.Depth = picture.Depth = Kind.Layer switch
        {
            // Its ball stays on it.
            Layer.Ground => isUp ? 29 : 20,
            _ when isUp => OnTop,
            Layer.Block => 26,
            Layer.Mask => 40,
            _ => 45,
        };
        sign.Node.Active = Kind.IsRune && !isUp;
    }

    /// <summary>It has been found, or freed: it rises above everything else and swings, and a statue shines.</summary>
    /// <returns>Seconds until it can fly.</returns>
    internal double Rise()
    {
        Raise(isUp: true);
        Stretch((0.3f, 1.3f, 1.3f));
        if (bottom.Node.Active) Shine();
        new Sequence().Append(Turn(20).After(0.3f)).Append(Turn(-20)).Append(Turn(0)).Id(this).Play();
        // It sets off while it swings back.
        return 0.3 + (2 * SwingTime);
    }

    /// <summary>An hourglass is turned over.</summary>
    internal void TurnOver()
    {
        Raise(isUp: true);
        Stretch((0.2f, 1.4f, 1.4f), (0.2f, 1.2f, 1.2f));
        new Sequence().Append(Turn(180, TurnTime)).Id(this).Play();
    }

    private Tween Turn(float to, float seconds = SwingTime) => Tween.Value(() => Node.Angle, angle => Node.Angle = angle, to, seconds);

    private void Shine()
    {
        bottom.Depth = OnTop;
        // Not every size has a picture of its own for it.
        if (AssetManager.Has<Picture>($"textures/hinderpic/{Kind.Sprites[0]}Light"))
        {
            bottom.Picture = GM.asset.getTexture(Kind.Sprites[0] + "Light", "hinderpic");
            bottom.MakePixelPerfect();
            return;
        }

        light.Node.Active = true;
        (light.Width, light.Height) = ((int)(bottom.Width * LightWidth), (int)(bottom.Height * LightHeight));
    }

    /// <summary>Shows the next stage, if there is one.</summary>
    internal void Damage()
    {
        if (++stage < Kind.Sprites.Length && Kind.Blood > 0 && !figure.Node.Active) picture.sprite = Kind.Sprites[stage];
        Stretch((0.06f, 1.12f, 1.12f), (0.12f, 1, 1));
    }

    /// <summary>It is whole again, and looks so from the next hit on.</summary>
    internal void springReset()
    {
        stage = 0;
        obstacle!.springReset();
    }

    internal void Play(string data, string animation, bool loop = true)
    {
        figure.Data = GM.asset.Orvane_loadRigAnimation(data);
        figure.Initialise(overwrite: false);
        figure.Play(animation, loop);
    }

    internal void Leave()
    {
        Tween.Kill(this);
        if (Get<PositionTween>() is { } way) way.On = false;
        if (obstacle?.Look == this) obstacle.Look = null;
        obstacle = null;
    }
}
