/*
 * Turns playing time, emitter movement, bursts and direct requests into new particles in the
 * shared Particles buffer. Step calls EmitForStep after the older particles have moved; it
 * advances Time, works out a count and hands it to the private Emit, which gets a slot from
 * MakeRoom and fills it with Add. The public Emit takes the same path once Wake has started a
 * stopped system. Add places a particle as if it had been born part-way through the step.
 */
using System.Numerics;
using Engine.Physics;

namespace Engine.Particles;

public sealed partial class ParticleSystem
{
    /// <summary>
    /// Fraction of a particle left over from earlier steps. At 50 per second and a step of 0.03 s,
    /// 1.5 are owed: one is emitted and 0.5 waits for the next step.
    /// </summary>
    private float _owed;
    /// <summary>
    /// Time up to which bursts are handled; -1 after a start or a loop, so that a burst at time 0
    /// lies inside the next interval.
    /// </summary>
    private float _burstsFrom;

    /// <summary>Emits particles at once, also from a stopped system.</summary>
    public void Emit(int count)
    {
        var space = new ParticleSpace(Transform, Main);
        // Must precede the emission, because Begin resets Time and _random, which Add reads.
        Wake();
        Emit(space, count, 0, default);
        _isDressed = false;
    }

    /// <summary>
    /// Begin switches emission on, so it is switched off again here: the system runs for the
    /// particles it is given and adds none by its own clock.
    /// </summary>
    private void Wake()
    {
        if (Main.IsPlaying)
            return;

        Begin();
        IsEmitting = false;
    }

    private void EmitForStep(in ParticleSpace space, float seconds)
    {
        if (!IsEmitting)
            return;

        if (_delay > 0)
        {
            _delay -= seconds;
            if (_delay > 0)
                return;

            // With a delay of 0.01 s and a step of 0.03 s, _delay becomes -0.02, and the 0.02 s
            // after the delay count as playing time.
            seconds = -_delay;
        }

        Time += seconds;
        var isOver = Time >= Main.Duration;
        // A claimed sub-emitter keeps its clock running but makes nothing here; EmitFrom asks it
        // for particles instead.
        if (Emission.Enabled && !_emitsForOthers)
        {
            var progress = Math.Clamp(Time / Main.Duration, 0, 1);
            _owed += Emission.RateOverTime.Evaluate(progress, _random.Next()) * seconds
                + Emission.RateOverDistance.Evaluate(progress, _random.Next()) * _emitterMove.Length();
            var count = (int)_owed;
            _owed -= count;
            Emit(space, count, seconds, default);
            Emit(space, Emission.BurstBetween(_burstsFrom, MathF.Min(Time, Main.Duration), progress, ref _random), 0, default);
        }

        _burstsFrom = Time;
        if (!isOver)
            return;

        // With a duration of 5, a Time of 5.02 becomes 0.02. Bursts in that overshoot were cut off
        // by the cap above and fall into the next step's interval, which starts at -1.
        if (Main.Loop)
            (Time, _burstsFrom) = (Time % Main.Duration, -1);
        else
            IsEmitting = false;
    }

    /// <param name="space">The space of the particles.</param>
    /// <param name="count">The number of new particles.</param>
    /// <param name="seconds">The time over which they are evenly spread; 0 for all at once.</param>
    /// <param name="origin">The particle at which they are emitted, if any.</param>
    private void Emit(in ParticleSpace space, int count, float seconds, in ParticleOrigin origin)
    {
        if (!World.HasParticles)
            return;

        for (var i = 0; i < count; i++)
        {
            if (!MakeRoom())
                return;

            // Part of the step that has passed since birth. Each particle gets its own slice, so
            // with a count of 4 the second one lands between 0.25 and 0.5: even, but not regular.
            var late = seconds > 0 ? (i + _random.Next()) / count : 0;
            Add(space, (float)i / count, late, seconds, origin);
        }
    }

    private bool MakeRoom()
    {
        var particles = Particles;
        if (particles.Count < Main.MaxParticles)
        {
            particles.Reserve(particles.Count + 1);
            return true;
        }

        if (Main.RingBufferMode == RingBufferMode.Disabled || particles.Count == 0)
            return false;

        // The oldest particle is in slot 0 and makes way without a death emission. Its ribbon must
        // be detached before the shift overwrites the slot; shifting the rest keeps the buffer
        // ordered by age.
        ReleaseTrail(0);
        for (var i = 1; i < particles.Count; i++)
            particles.Move(i, i - 1);

        particles.Count--;
        return true;
    }

    private void Add(in ParticleSpace space, float batch, float latePart, float seconds, in ParticleOrigin origin)
    {
        var particles = Particles;
        var i = particles.Count++;
        particles.Seeds[i] = _random.NextSeed();
        // Start values depend on the system's time; the particle's own age is set below.
        particles.Ages[i] = Math.Clamp(Time / Main.Duration, 0, 1);
        var place = Shape.Enabled ? Shape.Choose(ref _random, Time - latePart * seconds, batch) : new ShapePlace(default, Vector3.UnitZ, Color.White);
        var position = place.Position * space.ShapeScale;
        var direction = Vector3.TransformNormal(place.Direction, space.FromEmitter);
        var velocity = direction * particles.Evaluate(Main.StartSpeed, i, Roll.Speed);
        if (origin.Exists)
        {
            position = Vector3.TransformNormal(position, space.FromEmitter) + Vector3.Transform(origin.Position, space.FromWorld);
            if (InheritVelocity.Enabled)
                velocity += Vector3.TransformNormal(origin.Velocity, space.FromWorld) * particles.Evaluate(InheritVelocity.Curve, i, Roll.Velocity);
        }
        else
        {
            position = Vector3.Transform(position, space.FromEmitter);
            // Outside local space particles do not travel with the emitter, so one born at 0.75 of
            // the step before its end is set back by 0.75 of the emitter's movement.
            if (Main.SimulationSpace != SimulationSpace.Local)
                position -= Vector3.TransformNormal(_emitterMove, space.FromWorld) * latePart;
            if (InheritVelocity is { Enabled: true, Mode: InheritVelocityMode.Initial })
                velocity += EmitterVelocity(space, seconds) * particles.Evaluate(InheritVelocity.Curve, i, Roll.Velocity);
        }

        var late = latePart * seconds;
        // Move has already run in this step, so the distance flown since birth is added here.
        particles.Positions[i] = position + velocity * late;
        particles.Velocities[i] = velocity;
        particles.Drifts[i] = particles.Spins[i] = default;
        particles.Rotations[i] = StartRotation(i, direction) + origin.Rotation;
        particles.StartSizes[i] = StartSize(i) * (origin.Exists ? origin.Size : 1);
        particles.StartColors[i] = particles.Evaluate(Main.StartColor, i, Roll.Color) * place.Color * (origin.Exists ? origin.Color : Color.White);
        // The lower limit keeps the lifetime above zero, even when the curve or the origin yields
        // 0.
        particles.Lifetimes[i] = MathF.Max(particles.Evaluate(Main.StartLifetime, i, Roll.Lifetime) * (origin.Exists ? origin.Lifetime : 1), 0.001f);
        particles.Remaining[i] = particles.Lifetimes[i] - late;
        particles.Frames[i] = 0;
        particles.Inside[i] = false;
        particles.Trails[i] = null;
        particles.Ages[i] = particles.AgeOf(i);
    }

    private Vector3 StartSize(int i)
    {
        var size = Particles.Evaluate(Main.StartSize, i, Roll.Size);
        return Main.StartSize3D
            ? new Vector3(size, Particles.Evaluate(Main.StartSizeY, i, Roll.Size), Particles.Evaluate(Main.StartSizeZ, i, Roll.Size))
            : new Vector3(size);
    }

    private Vector3 StartRotation(int i, Vector3 direction)
    {
        var turn = Particles.Evaluate(Main.StartRotation, i, Roll.Rotation) * Particles.Turn(i);
        var rotation = Main.StartRotation3D
            ? new Vector3(Particles.Evaluate(Main.StartRotationX, i, Roll.Rotation), Particles.Evaluate(Main.StartRotationY, i, Roll.Rotation), turn)
            : new Vector3(0, 0, turn);
        return Shape is { Enabled: true, AlignToDirection: true } ? rotation + Rotation.Look(direction, Vector3.UnitY).ToEuler() : rotation;
    }

    /// <summary>
    /// Gives the velocity in the space of the particles. Without a rigid body it is the last
    /// movement divided by the time; for 0 seconds, as with bursts, it is zero, which avoids a
    /// division by zero.
    /// </summary>
    private Vector3 EmitterVelocity(in ParticleSpace space, float seconds)
    {
        var velocity = Main.EmitterVelocityMode == EmitterVelocityMode.Rigidbody && GetComponentInParent<Rigidbody>() is { } body
            ? body.Velocity
            : seconds > 0 ? _emitterMove / seconds : Vector3.Zero;
        return Vector3.TransformNormal(velocity, space.FromWorld);
    }
}
