using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Drops;

namespace Game.Match.Arena;

/// <summary>Marks the places for weapons that something stands in the way of, for those who choose the places.</summary>
public sealed partial class DroppableCollisionChecker : Behaviour
{
    private const string PointTag = "DroppablePoint";
    private const float MarkHeight = 5;
    private const float MarkSeconds = 3;
    private const float FirstLook = 0.5f;

    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field] private SceneObject _parent = null!;
    [Field] private LayerMask _layersToCheck;
    [Field] private float _radius = 1.5f;

    /// <summary>Looks at every place below the parent, in the regions for weapons and wherever the tag says so.</summary>
    [Handler]
    public void CheckAllPoints()
    {
        foreach (var place in _parent.GetComponentsInChildren<Transform>(includeInactive: true))
        {
            if (IsPoint(place) && Physics.CheckSphere(place.Position, _radius, _layersToCheck, TriggerQuery.Ignore))
                StartRoutine(Mark(place.Position));
        }
    }

    protected override void OnEnable() => StartRoutine(Watch());

    private static bool IsPoint(Transform place) =>
        place.SceneObject.Tag == PointTag || (place.Parent.Exists() && place.Parent.GetComponent<InitialWeaponDropsRegion>().Exists());

    /// <summary>Content changes while one looks at it, and the sections of an arena come after its first objects.</summary>
    private IEnumerator<Wait> Watch()
    {
        yield return Wait.Seconds(FirstLook);
        while (true)
        {
            CheckAllPoints();
            yield return Wait.Seconds(MarkSeconds);
        }
    }

    private IEnumerator<Wait> Mark(Vector3 place)
    {
        var mark = new SceneObject("Blocked", SceneObject).AddComponent<LineRenderer>();
        mark.SetPositions([place, place + new Vector3(0, MarkHeight, 0)]);
        mark.SharedMaterials = [new Material("Toon") { Color = new Color(1, 0, 0) }];
        yield return Wait.Seconds(MarkSeconds);
        mark.SceneObject.Destroy();
    }
}
