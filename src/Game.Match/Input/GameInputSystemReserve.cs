namespace Game.Match.Input;

/// <summary>An object pool: lets systems that have run carry out the next inputs of their kinds, so that what players do costs no memory.</summary>
public sealed class GameInputSystemReserve
{
    private readonly Dictionary<Type, Stack<GameInputSystem>> _idle = [];

    public T Take<T>() where T : GameInputSystem, new() => (T?)Find(typeof(T)) ?? new T();

    /// <param name="kind">Says of what class; none for none.</param>
    public T? Take<T>(ClassAttribute<T>? kind) where T : GameInputSystem => kind == null ? null : (T?)Find(kind.Class) ?? kind.Create();

    public void Keep(GameInputSystem system)
    {
        if (system.OutlivesExecution)
            return;

        if (!_idle.TryGetValue(system.GetType(), out var idle))
            _idle[system.GetType()] = idle = new Stack<GameInputSystem>();

        // Whoever still holds on to it shall notice, and nothing of a finished match stay in memory.
        system.PlayerObject = null!;
        idle.Push(system);
    }

    private GameInputSystem? Find(Type type) => _idle.TryGetValue(type, out var idle) && idle.TryPop(out var system) ? system : null;
}
