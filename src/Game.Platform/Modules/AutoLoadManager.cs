namespace Game.Platform.Modules;

/// <summary>A module that is created from a template at its first use, and is kept when scenes change.</summary>
public abstract class AutoLoadManager<T> : AutoLoadSingleton<T> where T : AutoLoadManager<T>
{
    protected override void Awake() => Persist(IsValid);
}
