using System.Numerics;
using myspace;
using Orvane.Engine;

namespace Orvane;

/// <summary>A pane over the battle. It is made once, rests hidden and serves every later battle.</summary>
public abstract class BattlePane : Script
{
    private const string ClickSound = "YX018";

    /// <summary>It is shown, and the back key may act on it.</summary>
    public bool canExit { get; protected set; }

    protected PkView view { get; private set; } = null!;

    /// <summary>Number of the level; in the tower, of its floor.</summary>
    protected static int LevelShown => PkProxy.isPKTaskPK ? PkProxy.PKTastLevel : PkProxy.curLevel;

    /// <summary>Stamina that a battle of this level costs.</summary>
    protected static int Price => int.TryParse(PkProxy.CurLvConf.Cost_strength, out var price) ? price : 0;

    public void init(PkView view) => this.view = view;

    protected static void Click() => GM.sound.Play(ClickSound);

    protected static void Bind(Button button, Action action) => button.onClick.Set(action);

    /// <returns>Whether the player can pay for another battle; if not, the shop window for stamina opens.</returns>
    protected static bool HasStamina()
    {
        if (GameManager.GetPlayerData()?.Power >= Price) return true;

        GM.facade.Send(Notices.Pop, new PoshVO(101, PopBlockerType.BlackBlocker, "PowerSupplyPane"));
        return false;
    }

    protected void Show()
    {
        Node.Position = Vector3.Zero;
        Node.Active = canExit = true;
    }

    protected void Hide() => Node.Active = canExit = false;

    /// <summary>An effect that belongs to this pane.</summary>
    /// <param name="above">How far over the pane's own pictures.</param>
    protected Node? MakeEffect(string path, float x, float y, int above)
    {
        if (GM.asset.loadEffPrefab(path)?.Copy() is not { } effect) return null;

        effect.SetParent(Node, keepWorld: false);
        effect.Position = new Vector3(x, y, 0);
        foreach (var renderer in effect.AllBelow<Renderer>(hidden: true)) renderer.SortingOrder += above;
        return effect;
    }

    protected static void Replay(Node? effect)
    {
        if (effect is null) return;

        effect.Active = false;
        effect.Active = true;
    }
}
