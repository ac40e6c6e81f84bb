/*
 * Advances the simulation by one step and keeps the derived appearance and bounds up to date.
 * Begin resets the clocks and the random numbers for a start; Step then ages, accelerates and
 * moves the old particles, emits new ones, and finally computes looks, ribbons and bounds.
 * Particles written between steps only clear _isDressed, and Refresh catches up when the bounds
 * are read. The order inside Step matters, since later stages read what earlier ones wrote to the
 * buffer.
 */
using System.Numerics;

namespace Engine.Particles;

public sealed partial class ParticleSystem
{
    private ParticleRandom _random;
    private Vector3 _emitterPosition;
    /// <summary>
    /// World-space movement of the emitter during the last step; emission by distance, placement
    /// and inherited velocity use it.
    /// </summary>
    private Vector3 _emitterMove;
    /// <summary>
    /// Whether _emitterPosition holds a position from this run, so that a difference from it is
    /// real movement.
    /// </summary>
    private bool _isPlaced;
    /// <summary>
    /// Seconds left before emission starts; zero or less once the delay is over.
    /// </summary>
    private float _delay;
    /// <summary>
    /// Seconds simulated since the last StopAndClear. Unlike Time it does not wrap at a loop, so
    /// ribbons and noise can use it as a steady clock.
    /// </summary>
    private float _total;

    /// <summary>
    /// False while Sizes, Colors and _bounds may lag behind the particles. It starts true because
    /// an empty buffer needs no work.
    /// </summary>
    private bool _isDressed = true;
    private Bounds _bounds;

    /// <summary>The box in the world around all particles and the emitter.</summary>
    internal Bounds Bounds
    {
        get
        {
            Refresh();
            return _bounds;
        }
    }

    /// <summary>Computes the appearance of particles that were written or added after the last step.</summary>
    internal void Refresh()
    {
        if (_isDressed)
            return;

        Dress();
        Measure(new ParticleSpace(Transform, Main));
    }

    private void Begin()
    {
        if (UseAutoRandomSeed && !Main.IsPlaying)
            RandomSeed = World.NextSeed();

        // StopAndClear sets _total to 0, so a fixed seed then repeats the same sequence; a start
        // after 3.5 s without clearing uses the seed plus 3.
        _random = new ParticleRandom(RandomSeed + (uint)_total);
        _delay = Main.StartDelay.Evaluate(0, _random.Next());
        // Must be read before IsPlaying is set below: a system that is still playing keeps its
        // known position, a stopped one forgets it.
        _isPlaced = Main.IsPlaying;
        _owed = 0;
        _burstsFrom = -1;
        Time = 0;
        Main.IsPlaying = IsEmitting = true;
    }

    private void Step(float seconds)
    {
        _total += seconds;
        // A new effect is often moved to its place after it was created, which does not count as movement.
        _emitterMove = _isPlaced ? Transform.Position - _emitterPosition : Vector3.Zero;
        _isPlaced = true;
        _emitterPosition = Transform.Position;
        var space = new ParticleSpace(Transform, Main);
        Particles.FlippedPart = Main.FlipRotation;
        Age(space, seconds);
        Accelerate(space, seconds);
        Move(space, seconds);
        // Emission follows Move because Add already advances new particles by their part of the
        // step, and precedes Dress so that they get a size and color.
        EmitForStep(space, seconds);
        EmitFromParticles(space, seconds);
        Dress();
        FollowTrails(space);
        Measure(space);
        // Loose ribbons delay the end until they have faded. A claimed sub-emitter does not
        // finish, since another system may still ask it for particles. Finish comes last because
        // it can disable or destroy the object.
        if (!IsEmitting && Particles.Count == 0 && _looseTrails.Count == 0 && !_emitsForOthers)
            Finish();
    }

    /// <summary>Removes particles at the end of their life; the other particles keep their order.</summary>
    private void Age(in ParticleSpace space, float seconds)
    {
        var particles = Particles;
        var kept = 0;
        for (var i = 0; i < particles.Count; i++)
        {
            particles.Remaining[i] -= seconds;
            if (particles.Remaining[i] <= 0 && !Outlives(i))
            {
                // The slot still holds the dead particle here, as survivors are only moved to
                // lower or equal slots.
                EmitAt(SubEmitterType.Death, i, space);
                ReleaseTrail(i);
                continue;
            }

            if (kept != i)
                particles.Move(i, kept);

            particles.Ages[kept] = particles.AgeOf(kept);
            // Move adds drifts to the velocity for one step only, so they start again from zero.
            particles.Drifts[kept] = default;
            kept++;
        }

        // Moved particles leave their ribbon references behind. If slot 1 of 4 dies, 2 and 3 move
        // down and slot 3 is cleared, so that no ribbon has two owners.
        Array.Clear(particles.Trails, kept, particles.Count - kept);
        particles.Count = kept;
    }

    /// <summary>Whether a particle stays after its lifetime: in a ring buffer, it does until new ones replace it.</summary>
    private bool Outlives(int i)
    {
        // A remaining time of minus infinity marks a particle that was killed, which never stays.
        if (Main.RingBufferMode == RingBufferMode.Disabled || float.IsNegativeInfinity(Particles.Remaining[i]))
            return false;

        var range = Main.RingBufferLoopRange;
        // Also rewrites the remaining time. A lifetime of 4 with a loop start of 0.25 gets 3 s
        // back, a quarter into its life; otherwise the particle is held at exactly 0.
        Particles.Remaining[i] = Main.RingBufferMode == RingBufferMode.LoopUntilReplaced
            ? Particles.Lifetimes[i] * (1 - range.X)
            : 0;
        return true;
    }

    private void Accelerate(in ParticleSpace space, float seconds)
    {
        var particles = Particles;
        if (Main.GravityModifier.Scalar != 0)
        {
            var gravity = Vector3.TransformNormal(new Vector3(0, -9.81f, 0), space.FromWorld) * seconds;
            for (var i = 0; i < particles.Count; i++)
                particles.Velocities[i] += gravity * particles.Evaluate(Main.GravityModifier, i, Roll.Force);
        }

        if (ForceOverLifetime.Enabled)
            ForceOverLifetime.Apply(particles, space, seconds, ref _random);
        if (ExternalForces.Enabled)
            ExternalForces.Apply(particles, space, seconds, World.ForceFields);
        // Runs after gravity and the forces, so that the limit sees the velocities they produced.
        if (LimitVelocityOverLifetime.Enabled)
            LimitVelocityOverLifetime.Apply(particles, space, seconds);
        if (VelocityOverLifetime.Enabled)
            VelocityOverLifetime.Apply(particles, space, seconds);
        if (InheritVelocity.Enabled)
            InheritVelocity.Apply(particles, EmitterVelocity(space, seconds));
        if (Noise.Enabled)
            Noise.Apply(particles, seconds, _total);
    }

    private void Move(in ParticleSpace space, float seconds)
    {
        var particles = Particles;
        if (Collision.Enabled)
            Collide(space, seconds);

        for (var i = 0; i < particles.Count; i++)
        {
            particles.Positions[i] += (particles.Velocities[i] + particles.Drifts[i]) * seconds;
            particles.Rotations[i] += particles.Spins[i] * seconds;
        }

        if (RotationOverLifetime.Enabled)
            RotationOverLifetime.Apply(particles, seconds);
        if (RotationBySpeed.Enabled)
            RotationBySpeed.Apply(particles, seconds);
        if (Trigger.Enabled)
            CheckTriggers(space);
    }

    /// <summary>Computes the appearance of all particles.</summary>
    private void Dress()
    {
        // Sizes and colors are rebuilt from the start values each time, so module effects do not
        // pile up from step to step.
        _isDressed = true;
        var particles = Particles;
        for (var i = 0; i < particles.Count; i++)
        {
            particles.Sizes[i] = particles.StartSizes[i];
            particles.Colors[i] = particles.StartColors[i];
        }

        if (SizeOverLifetime.Enabled)
            SizeOverLifetime.Apply(particles);
        if (SizeBySpeed.Enabled)
            SizeBySpeed.Apply(particles);
        if (Noise.Enabled)
            Noise.ApplySize(particles, _total);
        if (ColorOverLifetime.Enabled)
            ColorOverLifetime.Apply(particles);
        if (ColorBySpeed.Enabled)
            ColorBySpeed.Apply(particles);
        if (TextureSheetAnimation.Enabled)
            TextureSheetAnimation.Apply(particles);
    }

    private void Measure(in ParticleSpace space)
    {
        var particles = Particles;
        // Starting at the emitter keeps the box valid without particles; the margin is at least
        // 0.5.
        var (min, max, size) = (_emitterPosition, _emitterPosition, 0.5f);
        for (var i = 0; i < particles.Count; i++)
        {
            var place = Vector3.Transform(particles.Positions[i], space.ToWorld);
            min = Vector3.Min(min, place);
            max = Vector3.Max(max, place);
            size = MathF.Max(size, particles.Sizes[i].X);
        }

        _bounds = Bounds.FromMinMax(min, max).Expand(size * MathF.Max(1, space.Scale.X));
    }
}
