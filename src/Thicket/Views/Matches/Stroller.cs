/*
 * Each Update lets Wander choose Direction if Wanders is set, turns Direction into velocity and
 * heading, then brings the animation and water state in line. A caller steers by setting Direction
 * while Wanders is false; otherwise Wander overwrites it. Create assembles the body and the
 * renderer that Update relies on.
 */
using System.Numerics;
using Engine.Navigation;
using Engine.Physics;
using Engine.Sculpting;
using Game.Match.Arena;
using Game.Match.Players;
using Game.Platform.Collections;
using Game.Platform.Geometry;

namespace Thicket.Views;

/// <summary>An animal that walks as the player steers it, or wanders on its own.</summary>
internal sealed partial class Stroller : Behaviour
{
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const float Speed = 4.2f;
    private const float ArrivalDistance = 0.6f;

    private readonly NavigationPath _path = new();
    private Rigidbody _body = null!;
    /// <summary>
    /// Index of the corner in _path that is aimed at. A value at or past the path's count, as at
    /// the start with 0 and 0, makes Wander plan a new walk.
    /// </summary>
    private int _corner;
    private float _rest;
    private bool _hasStrolled;

    /// <summary>The animal's appearance in a match.</summary>
    public PlayerRenderer Shown { get; private set; } = null!;

    /// <summary>Direction of the walk, with a length of up to 1.</summary>
    public Vector2 Direction { get; set; }

    /// <summary>Whether the animal chooses places on its own and goes there.</summary>
    public bool Wanders { get; set; }

    public static Stroller Create(string animal, Vector3 place)
    {
        var made = new SceneObject(animal) { Layer = LayerNames.TryFind("Player", out var layer) ? layer : 0 };
        made.Transform.SetPose(place, Rotation.Yaw(180));
        var shape = made.AddComponent<CapsuleCollider>();
        (shape.Radius, shape.Height, shape.Center) = (0.4f, 1.6f, new Vector3(0, 0.8f, 0));
        made.AddComponent<Rigidbody>();
        var stroller = made.AddComponent<Stroller>();
        stroller.Shown = PlayerRenderer.Attach(made, Assets.Load<Model>(animal)!);
        return stroller;
    }

    protected override void Awake() => _body = GetComponent<Rigidbody>()!;

    protected override void Update()
    {
        if (Wanders)
            Wander();

        _body.Velocity = Direction.ToVector3() * Speed;
        // A zero direction has no heading, so a standing animal keeps its last one.
        if (Direction != Vector2.Zero)
            Transform.Rotation = Rotation.Yaw(Rotation.YawOf(Direction.ToVector3()));

        Show();
    }

    /// <summary>Updates the animation, as a match would do.</summary>
    private void Show()
    {
        if (Direction == Vector2.Zero)
            Shown.StopWalk();
        else
            Shown.StartWalk();

        var isInWater = ArenaRoot.FloorAt(Transform.Position.ToVector2()).IsWater();
        if (isInWater != Shown.IsOnWater)
            Shown.SetIsOnWater(isInWater);

        Shown.Altitude = isInWater ? -Shown.Character!.WaterYOffset : 0;
        Shown.UpdateOutsideMatch();
    }

    private void Wander()
    {
        var runtime = Runtime.Current;
        if (_rest > 0)
        {
            _rest -= runtime.Time.Delta;
            Direction = Vector2.Zero;
            return;
        }

        var mesh = runtime.Get<NavigationSystem>().Mesh;
        if (_corner >= _path.Count)
        {
            // Aims at the second corner of the new path. After a failed search the cleared path
            // has 0 corners, so 1 >= 0 leads to another search after the rest.
            _corner = 1;
            if (!mesh.FindRandomReachable(Transform.Position, runtime.Random, out var goal) || !mesh.FindPath(Transform.Position, goal, _path))
                _path.Clear();

            // The first walk starts without delay; later ones wait 0.2 to 2 seconds, which the
            // branch above counts down.
            _rest = _hasStrolled ? runtime.Random.Range(0.2f, 2f) : 0;
            _hasStrolled = true;
            return;
        }

        var way = (_path[_corner] - Transform.Position).ToVector2();
        // At 60 frames a second a step is 4.2 / 60 = 0.07 units, well inside the 0.6 allowed, so a
        // corner is not overshot. The check also keeps a zero vector away from Normalize.
        if (way.Length() < ArrivalDistance)
            _corner++;
        else
            Direction = Vector2.Normalize(way);
    }
}
