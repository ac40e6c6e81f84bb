using System.Numerics;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Sound;

namespace Game.Match.Arena;

/// <summary>Plays the sound of the fire, louder the closer the player is to the zone's edge.</summary>
[Shows<RedZoneController>]
public sealed partial class RedZoneSoundController : GameBehaviour, IGameFixedUpdateObserver
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial AudioSystem Audio { get; }
    [Dependency] private partial MainPlayerHolder MainPlayer { get; }

    /// <summary>Distance inside of the edge at which the fire becomes audible, in world units.</summary>
    private const float WarningDistance = 40;

    /// <summary>Extra distance before the sound stops, so that it does not switch on and off at the border.</summary>
    private const float Margin = 0.5f;

    private RedZoneController _redZoneController = null!;
    private int _tickCount;
    private bool _isPlaying;

    public void FixedUpdateLoop()
    {
        var referee = Core.RefereeHolder.MatchReferee;
        if (referee.Exists() && referee.State.HasFinished())
        {
            Stop();
            Enabled = false;
            return;
        }

        var player = MainPlayer.Behaviour;
        if (!_redZoneController.HasStarted || !player.Exists() || _tickCount++ % GameConstants.RedZoneSoundUpdateTick != 0)
            return;

        var inside = MathF.Max(_redZoneController.Radius - Vector3.Distance(player.Transform.Position, _redZoneController.Position), 0);
        SoundsManager.SetRTPC(SoundRTPCType.DangerZone, MathF.Max(0, (WarningDistance - inside) / WarningDistance * 100), SceneObject);
        if (inside > WarningDistance + Margin)
            StopSound();
        else if (inside < WarningDistance)
            PlaySound();
    }

    protected override void AwakeCallback()
    {
        _redZoneController = GetComponent<RedZoneController>()!;
        _redZoneController.OnStop += Stop;
        Audio.LoadBankAsync("ArenaSounds").Forget();
    }

    protected override void OnDestroy()
    {
        Stop();
        base.OnDestroy();
    }

    private void Stop()
    {
        StopSound();
        SoundsManager.StopAll(SceneObject);
    }

    private void PlaySound()
    {
        if (_isPlaying)
            return;

        _isPlaying = true;
        SoundsManager.Play(SoundType.PlayerEnterRedZone, SceneObject);
    }

    private void StopSound()
    {
        if (!_isPlaying)
            return;

        _isPlaying = false;
        SoundsManager.Play(SoundType.PlayerExitRedZone, SceneObject);
    }
}
