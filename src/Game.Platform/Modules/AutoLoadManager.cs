namespace Game.Platform.Modules;

/// <summary>A module that comes from a template when it is first asked for, and outlives every scene.</summary>
public abstract class AutoLoadManager<T> : AutoLoadSingleton<T> where T : AutoLoadManager<T>
{
    protected override void Awake() => Persist(IsValid);
}
