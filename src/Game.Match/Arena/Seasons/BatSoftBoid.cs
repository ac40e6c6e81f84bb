using System.Numerics;

namespace Game.Match.Arena;

/// <summary>A flock of bats that circles around one point.</summary>
public sealed partial class BatSoftBoid : Behaviour
{
    [Field] private List<BatSoftBoidCell> _cells = [];

    /// <summary>Where each bat begins, from the middle of the flock.</summary>
    [Field] private List<Vector3> _initialPositions = [];
    [Field] private List<Quaternion> _initialRotations = [];
    [Field] private float _scale = 1;

    [Field] private Transform _center = null!;

    /// <summary>How far from the middle the point can lie that a bat turns about.</summary>
    [Field] private Vector3 _centerRange;

    /// <summary>Between which axes the bats turn.</summary>
    [Field] private Vector3 _axisMin = Vector3.UnitY;
    [Field] private Vector3 _axisMax = Vector3.UnitY;

    /// <summary>Degrees in a sixtieth of a second.</summary>
    [Field] private Vector2 _speedMinMax = new(1, 2);

    /// <summary>Where the flock is heard: on the ground below it.</summary>
    [Field] private Transform? _soundTransform;

    protected override void Awake()
    {
        if (!_soundTransform.Exists())
            return;

        _soundTransform.LocalPosition = Vector3.Zero;
        _soundTransform.Position = _soundTransform.Position with { Y = 0 };
    }

    protected override void Start()
    {
        for (var i = 0; i < _cells.Count; i++)
        {
            var bat = _cells[i].Transform;
            bat.SetLocalPose(_initialPositions[i], i < _initialRotations.Count ? _initialRotations[i] : Quaternion.Identity);
            bat.LocalScale = new Vector3(_scale);
            _cells[i].SetUpCell(_center, _centerRange, _axisMin, _axisMax, _speedMinMax);
        }
    }
}
