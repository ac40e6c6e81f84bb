using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Lets a player drop into the arena when the match begins.</summary>
[Shows<PlayerRendererController>]
public sealed partial class LandingRendererController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private const float Height = 15;
    private const float FallSeconds = 0.95f;

    /// <summary>Players do not all land at once.</summary>
    private const float LongestDelay = 0.35f;

    /// <summary>Who comes to the match later finds everybody on the ground.</summary>
    private const int LatestTick = 2 * GameConstants.TicksPerSecond;

    private static readonly Vector3 Squash = new(0.3f, -0.35f, 0.3f);

    private PlayerRendererController _player = null!;
    private float _delay;
    private float _seconds = -1;

    public void UpdateLoop()
    {
        var referee = GameCore.MatchReferee;
        if (!referee.Exists() || referee.State is MatchState.PreLobby or MatchState.Lobby || !_player.Character.Exists())
            return;

        if (_seconds < 0 && referee.TicksSinceMatchStarted > LatestTick)
        {
            Enabled = false;
            return;
        }

        _seconds = MathF.Max(_seconds, 0) + Runtime.Current.Time.Delta;
        var fallen = Math.Clamp((_seconds - _delay) / FallSeconds, 0, 1);
        _player.Character.Altitude = Height * (1 - fallen * fallen);
        if (fallen < 1)
            return;

        Enabled = false;
        _player.Character.Body.PunchScale(Squash, 0.45f, vibrations: 4);
        var dust = new SceneObject("Dust", SceneObject).AddComponent<PooledParticleSystem>();
        dust.Template = Assets.Load<ParticleSystem>("Landing");
        dust.Play();
    }

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerRendererController>()!;
        _delay = Runtime.Current.Random.Range(0, LongestDelay);
    }

    /// <summary>Guards have been there all the time.</summary>
    protected override void StartCallback() => Enabled = !GetComponent<PlayerController>()!.IsGuard;
}
