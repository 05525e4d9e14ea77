using Orvane.Engine;

namespace Orvane;

/// <summary>A scene script with a set-up of its own that may be asked for before the object starts, and runs once.</summary>
public abstract class BaseGO : Script
{
    private bool isInitialising;

    public bool hasInitial { get; private set; }

    /// <summary>Runs the set-up unless it has run. After a failure it can be tried again.</summary>
    public void Initial()
    {
        if (hasInitial || isInitialising) return;

        isInitialising = true;
        try
        {
            InitialAction();
            hasInitial = true;
        }
        finally
        {
            isInitialising = false;
        }
    }

    protected override void Started() => Initial();

    protected abstract void InitialAction();
}
