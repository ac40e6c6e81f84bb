/*
 * Draws the choice that it receives through ISnapHint. The two callbacks only store or clear the
 * target, and LateUpdate does the drawing, so the marks follow both objects as they move. The lane
 * and the ring are created when first needed, then hidden and reused until OnDestroy removes them.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>Highlights the target that a skill would choose: a lane leads to it, and a ring surrounds it.</summary>
[Shows<SnapHintController>]
public sealed partial class SnapHintRenderer : GameBehaviour, ISnapHint
{
    [Dependency] private partial GameCore Core { get; }

    private const float OwnRadius = 0.8f;
    private const float TargetRadius = 0.75f;

    private static readonly Color Highlight = new(1, 0.86f, 0.3f, 0.85f);

    private SceneObject? _target;
    private GroundHint? _lane;
    private GroundHint? _ring;

    /// <summary>
    /// The slot is ignored here and in OnHintReset, so the latest call decides whichever slot it
    /// comes from.
    /// </summary>
    public void OnTargetChange(SceneObject target, SceneObject origin, InventorySlotType slot) => _target = target;

    public void OnHintReset(InventorySlotType slot) => _target = null;

    protected override void LateUpdate()
    {
        // Hidden while the target's collider is a trigger: a target that dives, flies or lies on the ground cannot be hit. Barrels are an exception.
        var isShown = _target.Exists() && _target.GetComponent<Collider>() is { } body
            && (!body.IsTrigger || _target.GetComponent<BarrelController>() is { OwnerNetworkId: not 0 });
        if (!isShown)
        {
            Hide(_lane);
            Hide(_ring);
            return;
        }

        _lane = Keep(_lane);
        _ring = Keep(_ring);
        var (from, to) = (SceneObject.FindDrawnPlace().Position, _target!.FindDrawnPlace().Position);
        var way = (to - from) with { Y = 0 };
        _ring.ShowCircle(to, TargetRadius);
        _ring.Paint(Highlight);
        // The lane fills the gap between the two circles. At a distance of 5 it is 5 - 0.8 - 0.75
        // = 3.45 long. At 1.55 or less nothing remains, and leaving early also avoids normalizing
        // a zero vector when both stand on one spot.
        var length = way.Length() - OwnRadius - TargetRadius;
        if (length <= 0)
        {
            _lane.Hide();
            return;
        }

        _lane.ShowArrow(from + Vector3.Normalize(way) * OwnRadius, Rotation.YawOf(way), length, width: 0.4f);
        _lane.Paint(Highlight with { A = 0.45f });
    }

    protected override void OnDestroy()
    {
        // The hints are instantiated without a parent, so they are destroyed explicitly. Either is
        // null if no target was ever shown.
        foreach (var hint in (GroundHint?[])[_lane, _ring])
        {
            if (hint.Exists())
                hint.SceneObject.Destroy();
        }

        base.OnDestroy();
    }

    private static void Hide(GroundHint? hint)
    {
        if (hint.Exists())
            hint.Hide();
    }

    private GroundHint Keep(GroundHint? hint) => hint.Exists() ? hint : Core.SceneObjectFactory.Instantiate<GroundHint>();
}
