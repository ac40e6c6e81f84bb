using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Sets up one kind of prop at many places, each turned and sized a little differently.</summary>
public sealed partial class Props : Component
{
    [Field] private SceneObject? _prop;

    /// <summary>X and Z in the object's own space.</summary>
    [Field] private Vector2[] _places = [];

    [Field] private Vector2 _size = new(0.9f, 1.15f);

    protected override void Awake()
    {
        var random = new PlaceRandom(_places.Length);
        for (var i = 0; i < _places.Length; i++)
        {
            random.Begin((int)(_places[i].X * 10), (int)(_places[i].Y * 10));
            var made = _prop!.Instantiate(SceneObject).Transform;
            made.SetLocalPose(new Vector3(_places[i].X, 0, _places[i].Y), Rotation.Yaw(random.Between(0, 360)));
            made.LocalScale = new Vector3(random.Between(_size.X, _size.Y));
        }
    }
}
