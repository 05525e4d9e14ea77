using Orvane.Engine;

namespace Orvane;

/// <summary>Points collected, and the marks whose reward was taken.</summary>
public sealed class IntergralProxy() : Proxy(NAME)
{
    public const string NAME = "IntergralProxy";

    /// <summary>The server is asked for the points.</summary>
    public const int Ask = -1;

    private static readonly PerRun<Points> points = new(() => new Points());

    private sealed class Points
    {
        public List<string> Taken = [];
        public int Now;
    }

    public static List<string> getAwardGrades => points.Value.Taken;

    public static int curPoint => points.Value.Now;

    /// <summary>The next player begins anew.</summary>
    public static void Clear() => points.Value = new Points();

    /// <param name="point">The points now; 0 leaves them as they are.</param>
    public static void checkIntergralAward(int point)
    {
        if (point == Ask)
        {
            NetManager.Send(new ActivityRQ { Type = ActivityRQ.Points }, static reply =>
            {
                (points.Value.Taken, points.Value.Now) = (SerializerExtension.Deserialize<List<string>>(reply.Body) ?? [], reply.InfoCode);
                checkIntergralAward(0);
            });
            return;
        }

        if (point != 0) points.Value.Now = point;
        GM.facade.Send(Notices.PointsDot, HasReward());
    }

    private static bool HasReward() => UUPack.RuleData?.Tb_activity_conf_newyear_marks?.Exists(row =>
        curPoint >= row.Mark && !getAwardGrades.Contains(row.Mark.ToString())) ?? false;
}
