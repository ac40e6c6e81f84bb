/*
 * Flies a claw out from a player, looks for something in its way and brings it back, reporting
 * through three callbacks. Send starts a tween whose updates go to Advance, which moves the claw
 * and sweeps a box over the step just made. A hit, or the end of the way, leads to Return, which
 * reports the catch and starts a second tween towards the grabber. Both ways share _position, and
 * _isBack is never reset, so an instance serves for one throw.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>One claw that flies out and returns.</summary>
internal sealed partial class Claw(
    Transform origin,
    Vector3 direction,
    float duration,
    float size,
    LayerMask collisionLayer,
    Action<GrabProperties>? onUpdate,
    Action<GrabProperties>? onGrabbed,
    Action<GrabProperties>? onFinished)
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>The longest distance in world units that the collision test of one frame covers.</summary>
    private const float LongestSweep = 2;

    /// <summary>
    /// Read once at construction, so the way out does not follow a grabber who moves on.
    /// </summary>
    private Vector3 _position = origin.Position;
    private Tween _wayOut;
    private bool _isBack;

    public void Send(float distance) =>
        _wayOut = Tween.Value(_position, _position + direction * distance, duration, Advance)
            .Ease(Ease.InCirc)
            .OnComplete(() => Return(FindAround()));

    private void Advance(Vector3 position)
    {
        // Ignores updates of the way out once the return has begun, which would otherwise pull
        // _position back and report no catch.
        if (_isBack)
            return;

        var before = _position;
        _position = position;
        onUpdate?.Invoke(new GrabProperties(null, position));

        // The body of the player who grabs does not stop the claw.
        if (!TrySweep(before, position - before, out var hit) || hit.SceneObject == origin.SceneObject)
            return;

        // A hit without movement, such as a wall, also ends the way out, but a player close to
        // that point is still caught.
        var caught = hit.GetComponent<MovementController>();
        Return(caught.Exists() ? caught : FindAround());
    }

    private bool TrySweep(Vector3 from, Vector3 way, out Collider hit)
    {
        hit = null!;
        // A step of zero length has no direction to look or cast in. Otherwise a step of 0.5 is
        // swept for 0.5, and one of 3 for 2.
        if (way == Vector3.Zero
            || !Physics.BoxCast(
                from + Vector3.UnitY,
                new Vector3(size),
                way,
                Rotation.Look(way, Vector3.UnitY),
                out var found,
                MathF.Min(way.Length(), LongestSweep),
                collisionLayer))
            return false;

        hit = found.Collider;
        return true;
    }

    /// <summary>Finds a player at the claw's position, except the one who grabs.</summary>
    private MovementController? FindAround()
    {
        var nearby = new List<Collider>();
        Physics.OverlapSphere(_position, size, nearby, GameplayHelper.PlayerAliveMask);
        foreach (var collider in nearby)
        {
            // The first match in the list wins; distances are not compared.
            if (collider.SceneObject != origin.SceneObject && collider.GetComponent<MovementController>() is { } found)
                return found;
        }

        return null;
    }

    private void Return(MovementController? caught)
    {
        _isBack = true;
        _wayOut.Kill();
        onGrabbed?.Invoke(new GrabProperties(caught, _position));
        // The target is fixed when the return begins, one direction vector in front of the
        // grabber. If the grabber is gone, the claw's own position takes that place.
        var end = (origin.Exists() ? origin.Position : _position) + direction;
        // Storing the position within the callback lets onFinished report where the claw ended.
        // The return takes the full duration, however short the way out was.
        Tween.Value(_position, end, duration, position => onUpdate?.Invoke(new GrabProperties(caught, _position = position)))
            .Ease(Ease.InCirc)
            .OnComplete(() => onFinished?.Invoke(new GrabProperties(caught, _position)));
    }
}
