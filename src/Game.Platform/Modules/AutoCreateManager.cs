namespace Game.Platform.Modules;

/// <summary>A module that comes into being when it is first asked for, and outlives every scene.</summary>
public abstract class AutoCreateManager<T> : AutoCreateSingleton<T> where T : AutoCreateManager<T>, new()
{
    protected override void Awake() => Persist(IsValid);
}
