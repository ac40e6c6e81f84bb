using Engine.Network;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Preferences;

namespace Game.Match.Cameras;

/// <summary>Balances what a player hears of a match: his own danger comes before everything else, and all goes quiet while he hides.</summary>
public sealed partial class MatchMix : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial AudioSystem Audio { get; }

    private const float SecondsBetweenLooks = 0.4f;

    /// <summary>The lost health for which others step back farthest.</summary>
    private const int HeavyWound = 700;

    private const float DeepestDucking = 0.5f;
    private const float SecondsOfDucking = 0.6f;
    private const float HushWhenHidden = 0.85f;
    private const float HushRise = 1.2f;

    private HealthController? _health;
    private VisibilityController? _visibility;
    private float _untilLook;
    private float _hush;
    private uint _heartbeat;
    private bool _isHidden;

    protected override void Start()
    {
        MainPlayer?.AddSetHandler(Follow);
        Follow();
    }

    protected override void OnDestroy()
    {
        MainPlayer?.RemoveSetHandler(Follow);
        Leave();
        (Audio.Focus, Audio.Ducking) = (null, 0);
        base.OnDestroy();
    }

    protected override void Update()
    {
        var seconds = Runtime.Current.Time.Delta;
        _untilLook -= seconds;
        if (_untilLook <= 0)
        {
            _untilLook = SecondsBetweenLooks;
            Look();
        }

        Audio.Ducking = MathF.Max(0, Audio.Ducking - seconds * DeepestDucking / SecondsOfDucking);
        _hush = Math.Clamp(_isHidden ? HushWhenHidden : 0, _hush - seconds * HushRise, _hush + seconds * HushRise);
        Audio.SetParameter("Hush", _hush);
    }

    private void Follow()
    {
        Leave();
        var player = MainPlayer?.Behaviour;
        if (!player.Exists())
            return;

        Audio.Focus = player.SceneObject;
        (_health, _visibility) = (player.GetComponent<HealthController>(), player.GetComponent<VisibilityController>());
        if (!_health.Exists())
            return;

        _health.OnTookDamage += Hurt;
        _health.OnLowHealth += StartHeartbeat;
        _health.OnNormalHealth += StopHeartbeat;
    }

    private void Leave()
    {
        StopHeartbeat();
        if (!_health.Exists())
            return;

        _health.OnTookDamage -= Hurt;
        _health.OnLowHealth -= StartHeartbeat;
        _health.OnNormalHealth -= StopHeartbeat;
    }

    private void Look()
    {
        // Asked of himself, it tells whether he hides at all.
        _isHidden = _visibility.Exists() && _visibility.IsVisibleBy(_visibility) != VisibilityStatus.Visible;
        if (_heartbeat != 0 && _health is { CurrentHealth: <= 0 })
            StopHeartbeat();
    }

    private void Hurt(int amount, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        Audio.Ducking = MathF.Max(Audio.Ducking, DeepestDucking * Math.Clamp(amount / (float)HeavyWound, 0.15f, 1));
    }

    private void StartHeartbeat()
    {
        // His own, so that it does not step back with the sounds of others.
        if (_heartbeat == 0 && _health.Exists() && PlayerPreferences.SoundFxOn)
            _heartbeat = Audio.Post("Heartbeat", _health.SceneObject);
    }

    private void StopHeartbeat()
    {
        Audio.Stop(_heartbeat, fadeSeconds: 0.5f);
        _heartbeat = 0;
    }
}
