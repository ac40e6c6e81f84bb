using System.Numerics;
using Engine.Particles;
using Engine.Sculpting;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Arena;

/// <summary>Lets players glide down into the arena when the match begins.</summary>
[Shows<PlayerRendererController>]
public sealed partial class LandingRendererController : GameBehaviour, IGameUpdateObserver
{
    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>Starting height in world units, just outside of the screen.</summary>
    private const float StartHeight = 5.4f;

    private const float FallSeconds = 1.5f;

    /// <summary>Share of the descent after which the player drops the leaf and falls.</summary>
    private const float GlidingShare = 0.86f;

    /// <summary>Delay until the curtain in front of the match has opened, in seconds.</summary>
    private const float ShortestDelay = 0.2f;

    /// <summary>Maximum delay in seconds. It varies, so that players do not all land at once.</summary>
    private const float LongestDelay = 0.6f;

    /// <summary>Last tick of the match for the animation. Players who join later find everyone on the ground.</summary>
    private const int LatestTick = 2 * GameConstants.TicksPerSecond;

    private static readonly Vector3 Squash = new(0.3f, -0.35f, 0.3f);

    private PlayerRendererController _player = null!;
    private SceneObject? _leaf;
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
        var left = 1 - fallen;
        _player.Renderer!.Altitude = StartHeight * left * (1 + 0.4f * fallen);
        Glide(_player.Character.CharacterModel, fallen);
        if (fallen < 1)
            return;

        Enabled = false;
        _player.Character.CharacterModel.PunchScale(Squash, 0.45f, vibrations: 4);
        var dust = new SceneObject("Dust", SceneObject).AddComponent<PooledParticleSystem>();
        dust.Template = Assets.Load<ParticleSystem>("Landing");
        dust.Play(SceneObject.FindDrawnPlace().Position, Quaternion.Identity);
    }

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerRendererController>()!;
        _delay = Runtime.Current.Random.Range(ShortestDelay, LongestDelay);
    }

    /// <summary>Sways below a leaf, and drops it near the ground.</summary>
    private void Glide(Transform body, float fallen)
    {
        if (fallen < GlidingShare && !_leaf.Exists() && _seconds <= _delay + Runtime.Current.Time.Delta)
        {
            _leaf = Assets.Load<Model>("LandingLeaf")!.Create();
            _leaf.Transform.SetParent(body, keepWorldPose: false);
        }

        if (!_leaf.Exists())
            return;

        _leaf.Transform.LocalRotation = Rotation.FromEuler(0, 0, 9 * MathF.Sin(_seconds * 5));
        if (fallen < GlidingShare)
            return;

        _leaf.Transform.SetParent(null, keepWorldPose: true);
        _leaf.Transform.TweenMove(_leaf.Transform.Position + new Vector3(1.5f, 2.5f, 1), 0.6f);
        _leaf.Transform.TweenScale(0, 0.6f).OnComplete(_leaf.Destroy);
        _leaf = null;
    }

    /// <summary>Guards do not land, because they are already in the arena.</summary>
    protected override void StartCallback() => Enabled = !GetComponent<PlayerController>()!.IsGuard;
}
