namespace Game.Match.Input;

/// <summary>Limits the inputs of one class that a player may send in a second. The class sets the limit.</summary>
public sealed class GameInputSystemThrottler : IInputSystemThrottler
{
    private readonly Dictionary<uint, Dictionary<Type, InputThrottler>> _throttlers = [];

    public bool IsThrottled(GameInputSystem system)
    {
        var most = system.MaxInputPerTick();
        if (most < 1)
            return false;

        if (!_throttlers.TryGetValue(system.PlayerNetId, out var ofPlayer))
            _throttlers[system.PlayerNetId] = ofPlayer = [];
        if (!ofPlayer.TryGetValue(system.GetType(), out var throttler))
            ofPlayer[system.GetType()] = throttler = new InputThrottler(most);

        return throttler.IsThrottled(system.ExecutionTick);
    }

    public void Clear() => _throttlers.Clear();
}
