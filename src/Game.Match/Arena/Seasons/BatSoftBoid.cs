using System.Numerics;

namespace Game.Match.Arena;

/// <summary>A flock of bats that circles around one point.</summary>
public sealed partial class BatSoftBoid : Behaviour
{
    [Field] private List<BatSoftBoidCell> _cells = [];

    /// <summary>Initial position of each bat, relative to the flock's centre.</summary>
    [Field] private List<Vector3> _initialPositions = [];
    [Field] private List<Quaternion> _initialRotations = [];
    [Field] private float _scale = 1;

    [Field] private Transform _center = null!;

    /// <summary>Maximum offset from the flock's centre of the point around which a bat turns.</summary>
    [Field] private Vector3 _centerRange;

    /// <summary>Range of the axes around which the bats turn.</summary>
    [Field] private Vector3 _axisMin = Vector3.UnitY;
    [Field] private Vector3 _axisMax = Vector3.UnitY;

    /// <summary>Range of speeds, in degrees per sixtieth of a second.</summary>
    [Field] private Vector2 _speedMinMax = new(1, 2);

    /// <summary>Source of the flock's sound, placed on the ground below it.</summary>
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
