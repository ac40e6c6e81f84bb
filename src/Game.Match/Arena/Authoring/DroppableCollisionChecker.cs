using System.Numerics;
using Engine.Physics;
using Engine.Rendering;
using Game.Match.Drops;

namespace Game.Match.Arena;

/// <summary>Marks spawn points of weapons that are blocked by an obstacle. For level designers.</summary>
public sealed partial class DroppableCollisionChecker : Behaviour
{
    private const string PointTag = "DroppablePoint";
    private const float MarkHeight = 5;
    private const float MarkSeconds = 3;
    private const float SecondsToFirstCheck = 0.5f;

    [Dependency] private partial PhysicsWorld Physics { get; }

    [Field] private SceneObject _parent = null!;
    [Field] private LayerMask _layersToCheck;
    [Field] private float _radius = 1.5f;

    /// <summary>Checks every point below the parent that lies in a region for weapons or has the tag.</summary>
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

    /// <summary>Repeats the check, because content changes while a designer works, and sections of an arena load late.</summary>
    private IEnumerator<Wait> Watch()
    {
        yield return Wait.Seconds(SecondsToFirstCheck);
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
