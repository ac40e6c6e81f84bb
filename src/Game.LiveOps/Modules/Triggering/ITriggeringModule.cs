namespace Game.LiveOps.Modules;

public interface ITriggeringModule
{
    /// <summary>Lets the triggering service hear of an analytics event from now on, whenever it happens.</summary>
    void RegistryEvent(EventInfo? info);
}

/// <summary>An analytics event that may trigger something.</summary>
/// <param name="Source">Who says so.</param>
public sealed record EventInfo(string EventName, string Source)
{
    public override string ToString() => $"EventInfo (Event Id: {EventName})";
}
