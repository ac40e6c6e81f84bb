using System.Numerics;
using Engine.Physics;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Game.Match.Players;

/// <summary>Moves the drawn animal smoothly between the ticks of its player, predicts forces, and lets it swim, dive and hop.</summary>
internal sealed partial class PlayerMotion
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const float SmallestPush = 0.001f;
    private const float WallMargin = 0.75f;
    private const float SwimSeconds = 0.15f;
    private const float DiveDepth = -3;
    private const float SurfacingDepth = -2.5f;
    private const float HopHeight = 3.5f;

    private readonly PlayerRendererController _player;
    private readonly ForcePrediction _forcePrediction = new();
    private ShownPosition _position;
    private Transform? _ground;
    private Vector2 _lastPredictedPosition;
    private Tween _water;
    private float _depth;
    private bool _isHidden;

    public PlayerMotion(PlayerRendererController player) => _player = player;

    /// <summary>The drawn animal's place on the ground. All that hangs on the animal follows it.</summary>
    public Transform Ground => _ground.Exists() ? _ground : _ground = new SceneObject("DrawnPlace", _player.SceneObject).Transform;

    private PlayerRenderer Renderer => _player.Renderer!;

    private float Afloat => -_player.Character!.WaterYOffset;

    private Vector3 Place => _player.Transform.Position;

    /// <summary>Places the animal at the player's position at once.</summary>
    public void Begin()
    {
        Reset();
        _position = new ShownPosition(_lastPredictedPosition);
        Draw();
    }

    /// <summary>Discards all predicted forces.</summary>
    public void Reset() => _lastPredictedPosition = Place.ToVector2();

    public void End()
    {
        _water.Kill();
        Hide(false);
        Rest();
    }

    /// <summary>Returns to the player's own position while nobody draws the animal.</summary>
    public void Rest()
    {
        if (_ground.Exists())
            _ground.LocalPosition = Vector3.Zero;
    }

    public void AddPredictedForce(Vector2 force, int tick) => _forcePrediction.AddForce(force, tick);

    public void BeforePhysics() => _forcePrediction.UpdatePrediction(GameCore.Tick, GameCore.Lerp);

    public void AfterPhysics()
    {
        Reset();
        var push = _forcePrediction.PredictedDisplacement;
        if (push.LengthSquared() > SmallestPush)
            _lastPredictedPosition += push * FreeShare(push);

        // The tick has moved the animal with its player. Code that runs before this frame's update, such as the animal's gait, must not see that jump.
        Draw();
    }

    /// <summary>Called in each frame.</summary>
    /// <param name="corrections">The number of corrections of the player by the server so far.</param>
    public void Update(int corrections)
    {
        _position.Update(_lastPredictedPosition, GameCore.Tick, corrections);
        Draw();
    }

    public void Swim() => Sink(Afloat);

    public void LeaveWater() => Sink(0);

    /// <param name="seconds">Seconds until the player runs out of air.</param>
    public void Dive(float seconds)
    {
        _water.Kill(complete: true);
        _water = Tween.Sequence()
            .Append(Tween.Value(_depth, DiveDepth, SwimSeconds, SetDepth))
            .Append(() =>
            {
                Renderer.Status.PlaySnorkelParticle(seconds);
                Renderer.Status.SplashWater();
            })
            .For(_player)
            .OnKill(Vanish);

        void Vanish()
        {
            if (!_player.Character.Exists())
                return;

            Hide(true);
            SetDepth(Afloat);
        }
    }

    public void Surface(bool isGoingToGround)
    {
        ComeUp();
        Renderer.Status.SplashWater();
        if (isGoingToGround)
            return;

        _water = Tween.Sequence()
            .Append(Tween.Value(_depth, SurfacingDepth, SwimSeconds / 2, SetDepth))
            .Append(Tween.Value(SurfacingDepth, Afloat, SwimSeconds / 2, SetDepth))
            .For(_player);
    }

    /// <summary>Lets a knocked-down player surface, and discards predicted forces.</summary>
    public void Fall()
    {
        _forcePrediction.Clear();
        ComeUp();
    }

    public void Die()
    {
        Fall();
        SetDepth(0);
    }

    /// <summary>Lets the animal hop, for instance over an obstacle.</summary>
    public void Hop(float seconds)
    {
        var height = _depth;
        _water.Kill(complete: true);
        _water = Tween.Sequence()
            .Append(Tween.Value(height, height + HopHeight, seconds / 2, SetDepth).Ease(Ease.OutCubic))
            .Append(Tween.Value(height + HopHeight, height, seconds / 2, SetDepth).Ease(Ease.InCubic))
            .For(_player)
            .OnComplete(Land);

        void Land()
        {
            var isInWater = Renderer.IsOnWater;
            SetDepth(isInWater ? Afloat : 0);
            if (!isInWater)
                Renderer.Status.PlayThrustScorchEffect();
        }
    }

    private void Draw()
    {
        var shown = _player.Renderer;
        if (!shown.Exists())
            return;

        var place = _position.Value.ToVector3();
        Ground.Position = place;
        shown.Transform.Position = place with { Y = _depth };
    }

    /// <summary>The share of a push until it meets a wall, from 0 to 1.</summary>
    private float FreeShare(Vector2 push)
    {
        var way = push.ToVector3();
        var length = way.Length();
        return Physics.Raycast(Place + Vector3.UnitY * 0.5f, way / length, out var wall, length, GameplayHelper.ObstacleMask)
            ? MathF.Max(wall.Distance - WallMargin, 0) / length
            : 1;
    }

    private void Sink(float depth)
    {
        _water.Kill(complete: true);
        _water = Tween.Value(_depth, depth, SwimSeconds, SetDepth).For(_player);
    }

    private void ComeUp()
    {
        _water.Kill(complete: true);
        Hide(false);
        Renderer.Status.StopSnorkelParticle();
        _player.Character!.ForceStartWaterEffect(trailOnly: true);
    }

    private void Hide(bool isHidden)
    {
        if (_isHidden == isHidden)
            return;

        _isHidden = isHidden;
        Renderer.ForceHidePlayerRenderer(isHidden);
        Renderer.ForceHideHudRenderer(isHidden);
    }

    private void SetDepth(float depth) => _depth = depth;
}
