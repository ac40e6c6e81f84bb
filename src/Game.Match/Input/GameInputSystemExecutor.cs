using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>Queues inputs by player, and runs a limited number of each player's due inputs at a time.</summary>
/// <remarks>Inputs that are added while others run wait for the next call.</remarks>
public sealed partial class GameInputSystemExecutor(IInputSystemThrottler inputSystemThrottler, IInputThrottledHandler inputThrottledHandler)
{
    [Dependency] private partial GameInputSystemReserve Reserve { get; }

    /// <summary>
    /// The longest queue of a player. Honest clients never have this many waiting inputs. Further inputs are dropped to protect the server.
    /// </summary>
    private const int MostWaitingInputs = 64;

    private readonly Dictionary<uint, List<GameInputSystem>> _playerInputs = [];

    /// <summary>The players in the order of their first inputs, in which they are served.</summary>
    private readonly List<uint> _playerIds = [];

    private readonly List<(List<GameInputSystem> Inputs, int Count)> _serving = [];

    public GameInputSystemExecutor() : this(new NullInputSystemThrottler(), new NullInputThrottledHandler())
    {
    }

    public void AddSystem(GameInputSystem system)
    {
        if (inputSystemThrottler.IsThrottled(system))
        {
            inputThrottledHandler.HandleThrottledInputSystem(system);
            return;
        }

        if (!_playerInputs.TryGetValue(system.PlayerNetId, out var inputs))
        {
            _playerInputs[system.PlayerNetId] = inputs = [];
            _playerIds.Add(system.PlayerNetId);
        }

        if (inputs.Count >= MostWaitingInputs)
            return;

        inputs.Add(system);
        if (system.Side != InputSide.OwnerConfirmed)
            system.PreExecute();
    }

    public void ExecuteSystems(int currentTick, int limit)
    {
        foreach (var playerId in _playerIds)
        {
            var inputs = _playerInputs[playerId];
            if (inputs.Count > 0)
                _serving.Add((inputs, inputs.Count));
        }

        foreach (var (inputs, count) in _serving)
            ExecuteSystems(inputs, count, currentTick, limit);

        _serving.Clear();
    }

    public void RemoveInputs(uint playerNetId)
    {
        if (!_playerInputs.Remove(playerNetId, out var inputs))
            return;

        // Cleared, not only removed, because this queue may be the one that is being served.
        inputs.Clear();
        _playerIds.Remove(playerNetId);
    }

    public void RemoveInputs(uint playerNetId, InventorySlotType usedSlot)
    {
        if (_playerInputs.TryGetValue(playerNetId, out var inputs))
            inputs.RemoveAll(system => system.Uses(usedSlot));
    }

    public void ClearAllInputs()
    {
        foreach (var inputs in _playerInputs.Values)
            inputs.Clear();

        _playerInputs.Clear();
        _playerIds.Clear();
        inputSystemThrottler.Clear();
    }

    private void ExecuteSystems(List<GameInputSystem> inputs, int count, int currentTick, int limit)
    {
        var index = 0;
        for (; count > 0 && limit > 0 && index < inputs.Count; count--)
        {
            var system = inputs[index];
            if (!system.IsDue(currentTick))
            {
                index++;
                continue;
            }

            inputs.RemoveAt(index);
            limit--;
            try
            {
                if (system.Validate(out _))
                    system.Execute();
                else
                    system.Fail();

                Reserve.Keep(system);
            }
            catch (Exception exception)
            {
                GameCore.Report(exception);
            }
        }
    }
}
