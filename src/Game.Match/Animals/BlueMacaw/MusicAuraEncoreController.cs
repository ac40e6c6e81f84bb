/*
 * Rewards the macaw for holding an audience. On the server, each update of the aura runs
 * CountAudience, which times how long enough other players are affected without a break, then
 * lengthens the aura and starts the passive effects there and on clients. Clearing the aura
 * restarts the timing, and the end of the music also permits another encore.
 */
using Engine.Network;
using Game.Match.Simulation;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Extends the macaw's music once another player has listened to one song for some time.</summary>
public sealed partial class MusicAuraEncoreController : GameNetworkBehaviour
{
    /// <summary>Milliseconds of listening without a break.</summary>
    [Field] private int _timeThreshold = 3000;

    [Field] private int _playersThreshold = 1;

    /// <summary>Extension in milliseconds.</summary>
    [Field] private short _encoreDuration = 3000;

    private MusicAuraController _aura = null!;
    private int? _chargeStartTick;
    private bool _hasPlayedEncore;

    protected override void StartServerCallback()
    {
        _aura = GetComponent<MusicAuraController>()!;
        _aura.OnMusicAuraUpdate += CountAudience;
        _aura.OnMusicAuraClear += () => _chargeStartTick = null;
        _aura.OnMusicAuraEnd += () => (_chargeStartTick, _hasPlayedEncore) = (null, false);
    }

    [ClientCall] private partial void RpcUpdateClient();

    private void OnRpcUpdateClient() => ShowPassive();

    private void CountAudience()
    {
        if (_hasPlayedEncore)
            return;

        if (_aura.CountOtherAffectedPlayers() < _playersThreshold)
        {
            _chargeStartTick = null;
            return;
        }

        // Keeps the first tick of an unbroken run. The limit is exclusive: at 3000 ms exactly the
        // method still returns.
        _chargeStartTick ??= Tick;
        if (ToMilliseconds(Tick - _chargeStartTick.Value) <= _timeThreshold)
            return;

        _hasPlayedEncore = true;
        _aura.IncreaseAuraDuration(_encoreDuration);
        // A server that is also a client shows the passive through the call below, so doing it
        // here too would show it twice.
        if (!GameCore.IsClient)
            ShowPassive();

        RpcUpdateClient();
    }

    private void ShowPassive()
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPassiveSkill>())
            shown.OnStartPassiveSkillEffect();
    }
}
