namespace Engine;

/// <summary>Configuration that content defines and code reads. Repeated loads give the same object while it is in use.</summary>
public abstract class DataAsset : EngineObject
{
    /// <summary>Runs once after the fields are set, also on copies: the place to build lookup tables.</summary>
    protected internal virtual void OnLoad()
    {
    }

    /// <summary>Runs on assets that come from a file, after their own fields are read.</summary>
    protected internal virtual void OnRead(ContentReader reader)
    {
    }

    /// <summary>Destroys a copy; it counts as absent from then on.</summary>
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
