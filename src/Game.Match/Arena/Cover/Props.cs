using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Places copies of a prop at several points, with slightly different rotations and sizes.</summary>
public sealed partial class Props : Component
{
    [Dependency] private static partial SocketSwapperManager SocketKits { get; }

    [Field] private SceneObject _prop = null!;

    /// <summary>Points with X and Z relative to the object.</summary>
    [Field] private Vector2[] _places = [];

    [Field] private Vector2 _size = new(0.9f, 1.15f);

    protected override void Awake()
    {
        var prop = InVariation(this)(_prop);
        var random = new PlaceRandom(_places.Length);
        foreach (var place in _places)
        {
            random.Begin((int)(place.X * 10), (int)(place.Y * 10));
            Place(prop, SceneObject, new Vector3(place.X, 0, place.Y), random.Between(0, 360), random.Between(_size.X, _size.Y));
        }
    }

    /// <summary>Returns a function that replaces props by those of the arena's variation. Like sockets, kits find props by name.</summary>
    internal static Func<SceneObject, SceneObject> InVariation(Component user)
    {
        var scene = user.SceneObject.Scene.Name;
        return prop =>
        {
            var other = SocketKits.GetSocketOverride(scene, prop.Name);
            return other.Exists() ? other : prop;
        };
    }

    internal static void Place(SceneObject prop, SceneObject parent, Vector3 position, float yaw, float size)
    {
        var made = prop.Instantiate(parent).Transform;
        made.SetLocalPose(position, Rotation.Yaw(yaw));
        made.LocalScale = new Vector3(size);
    }
}
