using System.Numerics;
using Engine.Rendering;
using Engine.Sculpting;

namespace Game.Match.Arena;

/// <summary>Shows a barrel at every spawn point below its object. For level designers.</summary>
public sealed partial class BarrelSpawnsAux : Behaviour
{
    [Field] private Model? _barrelMesh;
    [Field] private float _meshScale = 0.05f;

    protected override void Start()
    {
        if (!_barrelMesh.Exists())
            return;

        foreach (var place in Transform.Children.ToArray())
            _barrelMesh.Create(place.SceneObject).Transform.LocalScale = new Vector3(_meshScale);
    }
}
