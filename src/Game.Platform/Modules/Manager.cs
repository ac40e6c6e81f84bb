namespace Game.Platform.Modules;

/// <summary>A module that a scene brings along and that outlives it.</summary>
public abstract class Manager<T> : Singleton<T> where T : Manager<T>
{
    protected override void Awake() => Persist(IsValid);
}
