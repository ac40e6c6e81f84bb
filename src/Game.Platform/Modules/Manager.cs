namespace Game.Platform.Modules;

/// <summary>A module that is part of a scene, and is kept when scenes change.</summary>
public abstract class Manager<T> : Singleton<T> where T : Manager<T>
{
    protected override void Awake() => Persist(IsValid);
}
