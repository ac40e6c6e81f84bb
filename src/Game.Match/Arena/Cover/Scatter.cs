using System.Numerics;

namespace Game.Match.Arena;

/// <summary>Scatters solid objects that give cover, wherever there is room.</summary>
public sealed partial class Scatter : Growth
{
    [Field] private SceneObject[] _props = [];

    /// <summary>Free distance around each object, in world units.</summary>
    [Field] private float _room = 1.3f;

    protected override int Seed => _props.Length > 0 ? _props.Sum(static prop => prop.Name.Sum(static letter => letter * 31)) : 0;

    /// <summary>Places all objects. Called once the floor is known.</summary>
    internal void Grow(ILand land)
    {
        SceneObject[] props = [.. _props.Select(Props.InVariation(this))];
        Grow(land, (place, size, random) =>
        {
            if (land.IsBuiltOn(place, _room))
                return;

            var prop = props[(int)random.Between(0, props.Length - 0.001f)];
            Props.Place(prop, SceneObject, Transform.InverseTransformPoint(new Vector3(place.X, 0, place.Y)), random.Between(0, 360), size);
        });
    }
}
