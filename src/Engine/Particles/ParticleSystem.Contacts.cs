/*
 * Handles contact between particles and colliders, planes or trigger volumes. Collide predicts
 * hits for the coming step in world space; Touch then changes the particle, and Push tells
 * listeners and moves the body that was hit. CheckTriggers compares each particle's overlap with
 * the one stored in Inside at the previous check, and picks an action from the change. Particles
 * are killed by setting Remaining to negative infinity, not removed here, so indices stay valid
 * throughout the loops.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Particles;

public sealed partial class ParticleSystem
{
    /// <summary>Raised for each particle that hits a collider, if the collision module sends messages.</summary>
    public event Action<Collider>? Collided;

    /// <summary>Raised once for each step in which particles touched a trigger whose action is a callback.</summary>
    public event Action<ParticleSystem>? Triggered;

    private void Collide(in ParticleSpace space, float seconds)
    {
        for (var i = 0; i < Particles.Count; i++)
        {
            var position = Vector3.Transform(Particles.Positions[i], space.ToWorld);
            // Includes the drift from modules, so that the test follows the particle's actual
            // motion.
            var velocity = Vector3.TransformNormal(Particles.Velocities[i] + Particles.Drifts[i], space.ToWorld);
            var radius = Particles.StartSizes[i].X * 0.5f * Collision.RadiusScale;
            if (Collision.Type == ParticleCollisionType.World)
            {
                // The radius is added so that the particle's edge counts, not its centre: a speed
                // of 10 over 0.02 s with a radius of 0.1 reaches 0.3.
                var reach = velocity.Length() * seconds + radius;
                if (Physics.Raycast(position, velocity, out var hit, reach, Collision.CollidesWith, TriggerQuery.Ignore)
                    && (Collision.EnableDynamicColliders || !hit.Collider.Body.Exists()))
                {
                    Touch(i, hit.Point + hit.Normal * radius, hit.Normal, space);
                    // Passes the velocity from before the bounce, since Touch has already changed
                    // the stored one.
                    Push(hit, velocity, Particles.StartSizes[i].X);
                }

                continue;
            }

            foreach (var plane in Collision.Planes)
            {
                if (!plane.Exists())
                    continue;

                // The depth is that at the end of the step. At height 0.3, falling at 5 for 0.1 s
                // with a radius of 0.1, it is 0.1 - (-0.2) = 0.3, a hit.
                var depth = radius - Vector3.Dot(position + velocity * seconds - plane.Position, plane.Up);
                // Particles already moving away are left alone, or they would be caught again
                // while still close. The position is raised only as far as the particle overlaps
                // the plane now.
                if (depth > 0 && Vector3.Dot(velocity, plane.Up) < 0)
                    Touch(i, position + plane.Up * MathF.Max(0, radius - Vector3.Dot(position - plane.Position, plane.Up)), plane.Up, space);
            }
        }
    }

    private void Touch(int i, Vector3 position, Vector3 normal, in ParticleSpace space)
    {
        var velocity = Vector3.TransformNormal(Particles.Velocities[i], space.ToWorld);
        // Only motion into the surface is reversed; Min leaves outward motion as it is. With -4
        // along the normal and a bounce of 0.5, 6 is added and the particle leaves at 2. A bounce
        // of 0 makes it slide.
        velocity -= normal * (MathF.Min(Vector3.Dot(velocity, normal), 0) * (1 + Particles.Evaluate(Collision.Bounce, i, Roll.Collision)));
        velocity *= 1 - Math.Clamp(Particles.Evaluate(Collision.Dampen, i, Roll.Collision), 0, 1);
        if (Collision.Mode == ParticleCollisionMode.Flat)
            velocity.Z = 0;

        Particles.Positions[i] = Vector3.Transform(position, space.FromWorld);
        Particles.Velocities[i] = Vector3.TransformNormal(velocity, space.FromWorld);
        // Drift left over from this step could carry the particle back into the surface.
        Particles.Drifts[i] = default;
        // The loss is a share of the full lifetime, not of what remains: 0.2 of 5 seconds takes 1
        // second.
        Particles.Remaining[i] -= Particles.Lifetimes[i] * Particles.Evaluate(Collision.LifetimeLoss, i, Roll.Collision);
        var speed = velocity.Length();
        // The limits apply to the world speed after bounce and damping.
        if (speed < Collision.MinKillSpeed || speed > Collision.MaxKillSpeed)
            Particles.Remaining[i] = float.NegativeInfinity;

        EmitAt(SubEmitterType.Collision, i, space);
    }

    /// <summary>
    /// Only world collisions come here, so planes raise no event. Listeners are called even if the
    /// collider has no body or the force is 0.
    /// </summary>
    private void Push(in RaycastHit hit, Vector3 velocity, float size)
    {
        if (Collision.SendCollisionMessages)
            Collided?.Invoke(hit.Collider);

        var body = Collision.ColliderForce == 0 ? null : hit.Collider.Body;
        if (!body.Exists())
            return;

        var force = Collision.ColliderForce;
        if (Collision.MultiplyColliderForceByCollisionAngle)
            force *= MathF.Abs(Vector3.Dot(Vector3.Normalize(velocity), hit.Normal));
        if (Collision.MultiplyColliderForceByParticleSpeed)
            force *= velocity.Length();
        if (Collision.MultiplyColliderForceByParticleSize)
            force *= size;

        // The normal points out of the surface, so subtracting pushes the body away from the
        // particle. The force changes the velocity directly, without regard to mass.
        body.Velocity -= hit.Normal * force;
    }

    private void CheckTriggers(in ParticleSpace space)
    {
        var calls = false;
        for (var i = 0; i < Particles.Count; i++)
        {
            var was = Particles.Inside[i];
            var isInside = IsInTrigger(Vector3.Transform(Particles.Positions[i], space.ToWorld), Particles.StartSizes[i].X * 0.5f * Trigger.RadiusScale);
            Particles.Inside[i] = isInside;
            // Sub-emitters start on entry, whatever the Enter action is.
            if (isInside && !was)
                EmitAt(SubEmitterType.Trigger, i, space);

            // Crossing the border uses Enter or Exit unless that is Ignore; then the Inside or
            // Outside action for the new state applies at once.
            var action = (was, isInside) switch
            {
                (false, true) when Trigger.Enter != OverlapAction.Ignore => Trigger.Enter,
                (true, false) when Trigger.Exit != OverlapAction.Ignore => Trigger.Exit,
                (_, true) => Trigger.Inside,
                _ => Trigger.Outside,
            };
            calls |= action == OverlapAction.Callback;
            if (action == OverlapAction.Kill)
                Particles.Remaining[i] = float.NegativeInfinity;
        }

        // Raised after the loop, when all overlaps are up to date and killed particles are marked.
        if (calls)
            Triggered?.Invoke(this);
    }

    /// <summary>
    /// Tests a sphere against the colliders and stops at the first overlap. An empty list gives
    /// false, so every particle then counts as outside.
    /// </summary>
    private bool IsInTrigger(Vector3 position, float radius)
    {
        foreach (var collider in Trigger.Colliders)
        {
            if (collider.Exists() && Vector3.DistanceSquared(collider.ClosestPoint(position), position) <= radius * radius)
                return true;
        }

        return false;
    }
}
