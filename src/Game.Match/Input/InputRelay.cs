using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>On the server, relays a player's inputs to the clients that see the player.</summary>
/// <remarks>Relays at most one input of a kind in six ticks, except for kinds of which other clients need every one.</remarks>
[Reusable]
internal sealed partial class InputRelay
{
    private const int Never = int.MinValue / 2;

    private readonly GameInputController _player;
    private readonly int[] _lastTick = new int[(int)InputType.TriggeredAbility + 1];
    private readonly NetworkWriter _packed = new();

    public InputRelay(GameInputController player)
    {
        _player = player;
        Array.Fill(_lastTick, Never);
    }

    [Dependency] private partial GameCore Core { get; }

    public void Show<T>(T input, GameInputSystem system) where T : struct, IGameInput<T>
    {
        var kind = GameInput.KindOf<T>();
        if (!kind.IsRelayed && !system.IsSeenByOthers)
            return;

        ref var last = ref _lastTick[(int)kind.Key];
        if (system.IsRelayThrottled)
        {
            if (GameCore.Tick - last <= GameCoreConstants.MinTicksIntervalBroadcastInputs)
                return;

            last = GameCore.Tick;
        }

        _packed.Clear();
        input.Serialize(_packed);
        var packed = new PackedInput(_packed.WrittenSegment);
        foreach (var observer in _player.Identity.Observers)
        {
            // A host's own client runs in this program, and has seen the inputs of all players.
            if (!observer.IsReady || observer.IsLocal || observer == _player.Connection || IsHiddenFrom(observer, system))
                continue;

            if (system.GivesAway)
                _player.Identity.SetSeenBy(observer, isSeen: true);

            if (system.ExecutionTick == 0)
                _player.TargetBroadcast(observer, packed);
            else
                _player.TargetBroadcastSchedule(observer, packed, system.ExecutionTick);
        }
    }

    private bool IsHiddenFrom(NetworkConnection observer, GameInputSystem system) =>
        (system.IsOnlyForViewers && _player.Identity.IsUnseenBy(observer))
        || (system.IsOnlyForTeam && observer.Player.Exists() && !Core.RefereeHolder.IsSameTeam(observer.Player.NetId, _player.NetId, strongOnly: false));
}
