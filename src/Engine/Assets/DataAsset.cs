namespace Engine;

/// <summary>Configuration that content defines and code reads; loading it again gives the same object while anyone holds it.</summary>
public abstract class DataAsset : EngineObject
{
    /// <summary>Runs once after the fields are set, also on copies: the place to build lookup tables.</summary>
    protected internal virtual void OnLoad()
    {
    }

    /// <summary>Runs on what comes from a file, once its own fields are read.</summary>
    protected internal virtual void OnRead(ContentReader reader)
    {
    }

    /// <summary>Ends a copy's life; it counts as absent from here on.</summary>
    public void DestroyNow()
    {
        if (IsDestroyed)
            return;

        Guard.Run(static asset => asset.OnUnload(), this);
        IsDestroyed = true;
    }

    protected virtual void OnUnload()
    {
    }
}
