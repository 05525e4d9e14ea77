using Orvane.Engine;

namespace Orvane;

/// <summary>Whose accounts a build signs on with.</summary>
public enum OpenDev { Qv, Zuruva, AppStore }

/// <summary>The build's settings of the network side, on an object of the first scene.</summary>
public sealed class UUPackSettings : Script
{
    private static readonly PerRun<UUPackSettings?> instance = new(static () => null);

    public static UUPackSettings? Instance { get => instance.Value; private set => instance.Value = value; }

    public OpenDev openDev { get; set; }

    protected override void Created() => Instance = this;
}
