using Engine.Network;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;
using Game.Platform.Preferences;

namespace Game.Match.Cameras;

/// <summary>Balances what a player hears of a match: music follows the fight, and his own danger comes before everything else.</summary>
public sealed partial class MatchMix : Behaviour, IMatchRefereeObserver
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial AudioSystem Audio { get; }

    private const float SecondsBetweenLooks = 0.4f;
    private const int LastPlayers = 5;

    /// <summary>What others in sight and a wound of so much health add to the fight.</summary>
    private const float EnemyInSight = 0.22f;
    private const float MostForSight = 0.55f;
    private const int HeavyWound = 700;

    /// <summary>How fast the music grows and calms down, in shares a second.</summary>
    private const float Rise = 1.2f;
    private const float Fall = 0.14f;

    private const float DeepestDucking = 0.5f;
    private const float SecondsOfDucking = 0.6f;
    private const float HushWhenHidden = 0.85f;

    private HealthController? _health;
    private VisibilityController? _visibility;
    private float _untilLook;
    private float _target;
    private float _fight;
    private float _final;
    private float _hush;
    private uint _heartbeat;
    private bool _isFinal;
    private bool _isHidden;
    private Func<SceneObject, bool> _isEnemy = null!;

    public void OnSomeoneDies(SomeoneDiesStruct data) => _isFinal = data.PlayersCount <= LastPlayers;

    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data) => _isFinal = data.PlayersCount <= LastPlayers;

    protected override void Awake() => _isEnemy = IsEnemy;

    protected override void Start()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.AddObserver(this);

        MainPlayer?.AddSetHandler(Follow);
        Follow();
    }

    protected override void OnDestroy()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);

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
        _target = MathF.Max(0, _target - seconds * Fall);
        _fight = Glide(_fight, _target, _fight < _target ? Rise * seconds : Fall * seconds);
        _final = Glide(_final, _isFinal ? 1 : 0, seconds * Fall);
        _hush = Glide(_hush, _isHidden ? HushWhenHidden : 0, seconds * Rise);
        Audio.SetParameter("Fight", MathF.Max(_fight, _final * 0.7f));
        Audio.SetParameter("Final", _final);
        Audio.SetParameter("Hush", _hush);
    }

    private static float Glide(float from, float to, float step) => Math.Clamp(to, from - step, from + step);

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
        var camera = GameplayCameraController.Main;
        if (!camera.Exists() || camera.IsShowingWinners)
            return;

        _target = MathF.Max(_target, MathF.Min(MostForSight, camera.CountVisiblePlayers(_isEnemy) * EnemyInSight));
        if (_heartbeat != 0 && _health is { CurrentHealth: <= 0 })
            StopHeartbeat();
    }

    private bool IsEnemy(SceneObject player) =>
        Core.Exists() && _health.Exists() && player != _health.SceneObject && player.GetComponent<NetworkIdentity>() is { } other
        && !Core.RefereeHolder.IsSameTeam(_health.NetId, other.NetId, strongOnly: false);

    private void Hurt(int amount, SceneObject? attacker, ChangeHealthOrigin origin)
    {
        var weight = Math.Clamp(amount / (float)HeavyWound, 0.15f, 1);
        _target = MathF.Min(1, MathF.Max(_target, MostForSight) + weight * 0.5f);
        Audio.Ducking = MathF.Max(Audio.Ducking, DeepestDucking * weight);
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
