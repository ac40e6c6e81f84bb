/*
 * Turns damage, health and visibility of the watched player into audio settings. Follow binds to
 * the current player at the start and again when the holder reports a change, after Leave has
 * dropped the old handlers so that none fires twice. Damage raises the ducking at once, while
 * Update lets it fall and moves the hush gradually towards the result of the latest Look.
 */
using Engine.Network;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Preferences;

namespace Game.Match.Cameras;

/// <summary>
/// Mixes the sounds of a match: damage to the player lowers all other sounds, and everything gets quieter while the player is hidden.
/// </summary>
public sealed partial class MatchMix : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial AudioSystem Audio { get; }

    private const float SecondsBetweenLooks = 0.4f;

    /// <summary>Amount of damage that lowers other sounds the most.</summary>
    private const int HeavyWound = 700;

    private const float DeepestDucking = 0.5f;
    private const float SecondsOfDucking = 0.6f;
    private const float HushWhenHidden = 0.85f;
    private const float HushRise = 1.2f;

    private HealthController? _health;
    private VisibilityController? _visibility;
    private float _untilLook;
    private float _hush;
    /// <summary>
    /// Handle of the playing heartbeat. 0 means that none plays, so repeated low-health events do
    /// not start a second one.
    /// </summary>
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

        // Falls by 0.5 / 0.6, about 0.83 per second: the deepest ducking is gone after 0.6
        // seconds, one of 0.25 after 0.3.
        Audio.Ducking = MathF.Max(0, Audio.Ducking - seconds * DeepestDucking / SecondsOfDucking);
        // Clamping the target to one step around the old value gives a linear glide without
        // overshoot; 0 to 0.85 takes about 0.7 seconds.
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
        // A hidden player does not count as visible even to their own visibility check.
        _isHidden = _visibility.Exists() && _visibility.IsVisibleBy(_visibility) != VisibilityStatus.Visible;
        if (_heartbeat != 0 && _health is { CurrentHealth: <= 0 })
            StopHeartbeat();
    }

    private void Hurt(int amount, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        // A hit of 350 gives 0.5 * 0.5 = 0.25, and hits below 105 count as 105, which gives 0.075.
        // The maximum keeps a weak hit from cutting short the ducking of a stronger one.
        Audio.Ducking = MathF.Max(Audio.Ducking, DeepestDucking * Math.Clamp(amount / (float)HeavyWound, 0.15f, 1));
    }

    private void StartHeartbeat()
    {
        // Played on the player's own object, so that the mix does not lower it like other sounds.
        if (_heartbeat == 0 && _health.Exists() && PlayerPreferences.SoundFxOn)
            _heartbeat = Audio.Post("Heartbeat", _health.SceneObject);
    }

    private void StopHeartbeat()
    {
        Audio.Stop(_heartbeat, fadeSeconds: 0.5f);
        _heartbeat = 0;
    }
}
