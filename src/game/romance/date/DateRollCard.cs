using System.Numerics;
using Orvane.Engine;

namespace Orvane;

/// <summary>The card that tells how far he walks. It leaves the button, turns over and flies to the figure.</summary>
public sealed class DateRollCard : BaseGO
{
    private const float Seconds = 3;
    private const float Flight = 0.4f;
    private const float Small = 0.2f;

    public Sprite sprite { get; set; } = null!;

    /// <summary>All of it that moves.</summary>
    public Node card { get; set; } = null!;

    /// <param name="to">Where it flies at the end.</param>
    public void Roll(int result, Node to, Action? callback)
    {
        GM.sound.Play("YX104");
        sprite.EXP_SetSprite("大" + result.ToString());
        Node.Restart();
        StartRoutine(Config.Coroutine.DelayCoroutine(() => Fly(to), Seconds - Flight));
        NetManager.Instance.StartRoutine(Config.Coroutine.DelayCoroutine(
            () =>
            {
                if (this.Alive()) Node.Active = false;
                callback?.Invoke();
            },
            Seconds));
    }

    protected override void InitialAction() => Node.Active = false;

    // He may be on his way across the screen meanwhile.
    private void Fly(Node to)
    {
        var (from, size) = (card.WorldPosition, card.Scale);
        Tween.Value(
            0f,
            share =>
            {
                card.WorldPosition = Vector3.Lerp(from, to.WorldPosition, share * share);
                card.Scale = Vector3.Lerp(size, size * Small, share);
            },
            1,
            Flight).With(Ease.Linear).Id(this).Play();
    }
}
