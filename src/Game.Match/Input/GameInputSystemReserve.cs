namespace Game.Match.Input;

/// <summary>An object pool of input systems, so that inputs allocate no memory.</summary>
public sealed class GameInputSystemReserve
{
    private readonly Dictionary<Type, Stack<GameInputSystem>> _idle = [];

    public T Take<T>() where T : GameInputSystem, new() => (T?)Find(typeof(T)) ?? new T();

    /// <param name="kind">The attribute that names the class; null returns null.</param>
    public T? Take<T>(ClassAttribute<T>? kind) where T : GameInputSystem => kind == null ? null : (T?)Find(kind.Class) ?? kind.Create();

    public void Keep(GameInputSystem system)
    {
        if (system.OutlivesExecution)
            return;

        if (!_idle.TryGetValue(system.GetType(), out var idle))
            _idle[system.GetType()] = idle = new Stack<GameInputSystem>();

        // Cleared, so that a remaining reference fails early, and no objects of a finished match stay in memory.
        system.PlayerObject = null!;
        idle.Push(system);
    }

    private GameInputSystem? Find(Type type) => _idle.TryGetValue(type, out var idle) && idle.TryPop(out var system) ? system : null;
}
