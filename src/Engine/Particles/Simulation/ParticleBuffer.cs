/*
 * Stores particles as parallel arrays in which one index means the same particle everywhere and
 * only the first Count entries are live. Reserve makes room, Move copies a particle to another
 * slot, and Get and Set exchange one as a Particle value. A new property needs its array in
 * Reserve, and in Move if its value must survive a change of slot.
 */
using System.Numerics;

namespace Engine.Particles;

/// <summary>The live particles of one system, oldest first, with an array for each property.</summary>
internal sealed class ParticleBuffer
{
    public Vector3[] Positions = [];
    public Vector3[] Velocities = [];

    /// <summary>Velocities that modules add for one step only.</summary>
    public Vector3[] Drifts = [];
    /// <summary>
    /// In degrees.
    /// </summary>
    public Vector3[] Rotations = [];
    public Vector3[] Spins = [];
    public Vector3[] StartSizes = [];
    public Vector3[] Sizes = [];
    public Color32[] StartColors = [];
    public Color[] Colors = [];
    public float[] Remaining = [];
    public float[] Lifetimes = [];

    /// <summary>The particles' ages, from 0 at birth to 1 at the end of life.</summary>
    public float[] Ages = [];
    /// <summary>
    /// The frame of the texture sheet. Drawing cuts off the fraction.
    /// </summary>
    public float[] Frames = [];
    /// <summary>
    /// The source of each particle's random values, which are computed again when needed instead of
    /// being stored.
    /// </summary>
    public uint[] Seeds = [];
    public bool[] Inside = [];
    public TrailPath?[] Trails = [];

    /// <summary>
    /// Set by the code that adds and removes particles. Reserve and Move leave it alone.
    /// </summary>
    public int Count { get; set; }
    public int Capacity => Positions.Length;

    /// <summary>
    /// A number from 0 to below 1 that is the same on every call for the same seed and use. Values
    /// that share a use are therefore linked, such as the intensity and range of a light.
    /// </summary>
    public float Draw(int index, Roll use) => ParticleRandom.Of(Seeds[index], (uint)use);

    public float Evaluate(in MinMaxCurve curve, int index, Roll use) =>
        curve.Evaluate(Ages[index], curve.IsRandom ? Draw(index, use) : 1);

    public Color Evaluate(in MinMaxGradient gradient, int index, Roll use) =>
        gradient.Evaluate(Ages[index], gradient.IsRandom ? Draw(index, use) : 1);

    /// <summary>The share of the particles that rotate in the opposite direction.</summary>
    public float FlippedPart { get; set; }

    /// <summary>The direction of rotation: 1, or -1 for a flipped particle.</summary>
    public float Turn(int index) => FlippedPart > 0 && Draw(index, Roll.Flip) < FlippedPart ? -1 : 1;

    /// <summary>The speed that modules such as <see cref="SizeBySpeedModule"/> use.</summary>
    public float Speed(int index) => (Velocities[index] + Drifts[index]).Length();

    /// <summary>
    /// Call before writing beyond Capacity. Growth at least doubles, from a minimum of 16: at 16, a
    /// request for 17 gives 32 and one for 50 gives 50. Contents are kept, but the arrays are
    /// replaced, so references taken earlier point to old ones.
    /// </summary>
    public void Reserve(int count)
    {
        if (count <= Capacity)
            return;

        var size = Math.Max(count, Math.Max(16, Capacity * 2));
        Array.Resize(ref Positions, size);
        Array.Resize(ref Velocities, size);
        Array.Resize(ref Drifts, size);
        Array.Resize(ref Rotations, size);
        Array.Resize(ref Spins, size);
        Array.Resize(ref StartSizes, size);
        Array.Resize(ref Sizes, size);
        Array.Resize(ref StartColors, size);
        Array.Resize(ref Colors, size);
        Array.Resize(ref Remaining, size);
        Array.Resize(ref Lifetimes, size);
        Array.Resize(ref Ages, size);
        Array.Resize(ref Frames, size);
        Array.Resize(ref Seeds, size);
        Array.Resize(ref Inside, size);
        Array.Resize(ref Trails, size);
    }

    /// <summary>
    /// Sizes, Colors and Frames are not copied, so the target keeps its previous values there until
    /// they are written again. The source slot stays as it was, and both slots then refer to the
    /// same trail.
    /// </summary>
    public void Move(int from, int to)
    {
        Positions[to] = Positions[from];
        Velocities[to] = Velocities[from];
        Drifts[to] = Drifts[from];
        Rotations[to] = Rotations[from];
        Spins[to] = Spins[from];
        StartSizes[to] = StartSizes[from];
        StartColors[to] = StartColors[from];
        Remaining[to] = Remaining[from];
        Lifetimes[to] = Lifetimes[from];
        Ages[to] = Ages[from];
        Seeds[to] = Seeds[from];
        Inside[to] = Inside[from];
        Trails[to] = Trails[from];
    }

    /// <summary>
    /// Builds a separate value, so changes to it reach the buffer only through Set.
    /// </summary>
    public Particle Get(int index) => new()
    {
        Position = Positions[index],
        Velocity = Velocities[index],
        TotalVelocity = Velocities[index] + Drifts[index],
        Rotation3D = Rotations[index],
        AngularVelocity3D = Spins[index],
        StartSize3D = StartSizes[index],
        StartColor = StartColors[index],
        RemainingLifetime = Remaining[index],
        StartLifetime = Lifetimes[index],
        RandomSeed = Seeds[index],
    };

    public void Set(int index, in Particle particle)
    {
        Positions[index] = particle.Position;
        Velocities[index] = particle.Velocity;
        // The drift is what the total has beyond the particle's own velocity: 5 in total with 3 of
        // its own leaves 2.
        Drifts[index] = particle.TotalVelocity - particle.Velocity;
        Rotations[index] = particle.Rotation3D;
        Spins[index] = particle.AngularVelocity3D;
        StartSizes[index] = particle.StartSize3D;
        StartColors[index] = particle.StartColor;
        Remaining[index] = particle.RemainingLifetime;
        Lifetimes[index] = particle.StartLifetime;
        Seeds[index] = particle.RandomSeed;
        // Must follow Remaining and Lifetimes, from which the age is computed.
        Ages[index] = AgeOf(index);
    }

    /// <summary>
    /// With 1 of 4 seconds remaining, the age is 0.75. A lifetime of zero or less counts as ended,
    /// which also avoids the division.
    /// </summary>
    public float AgeOf(int index) =>
        Lifetimes[index] > 0 ? Math.Clamp(1 - Remaining[index] / Lifetimes[index], 0, 1) : 1;
}
