/*
 * Picks the start position, direction and tint of a new particle. Choose hands the shape to a
 * helper that works in unscaled coordinates, then applies the texture colour, the random offset
 * and the direction bends, and last the shape's own scale, rotation and position. All helpers draw
 * from the one random stream passed by reference, so adding or reordering draws changes every
 * later result.
 */
using System.Numerics;

namespace Engine.Particles;

public sealed partial class ShapeModule
{
    private const float Radians = MathF.PI / 180;

    /// <summary>Chooses the start of a particle in the emitter's own space.</summary>
    /// <param name="random">The system's random numbers.</param>
    /// <param name="time">Seconds of the current loop, for modes that move along the shape over time.</param>
    /// <param name="batch">The particle's place among those emitted at the same time, from 0 to 1.</param>
    internal ShapePlace Choose(ref ParticleRandom random, float time, float batch)
    {
        // Flat shapes and boxes have unit size around the origin and get their extent from Scale
        // below; shapes not named here fall through to Round.
        var (position, direction, color) = ShapeType switch
        {
            ParticleShape.Mesh or ParticleShape.MeshRenderer or ParticleShape.SkinnedMeshRenderer => OnMesh(ref random, time, batch),
            ParticleShape.Sphere or ParticleShape.Hemisphere => InBall(ref random),
            ParticleShape.Box or ParticleShape.BoxShell or ParticleShape.BoxEdge => InBox(ref random),
            ParticleShape.Rectangle or ParticleShape.Sprite or ParticleShape.SpriteRenderer =>
                new ShapePlace(new Vector3(random.Next() - 0.5f, random.Next() - 0.5f, 0), Vector3.UnitZ, Color.White),
            ParticleShape.Edge => new ShapePlace(
                new Vector3((Along(RadiusMode, RadiusSpeed, RadiusSpread, ref random, time, batch) * 2 - 1) * Radius, 0, 0), Vector3.UnitY, Color.White),
            _ => Round(ref random, time, batch),
        };

        // The texture is looked up before the random offset, so a particle keeps the colour of its
        // place on the shape.
        color *= TextureColorAt(position);
        if (RandomPositionAmount > 0)
            position += AnyDirection(ref random) * RandomPositionAmount;
        // Bending towards the position means away from the shape's centre. The random bend comes
        // after it and so acts on its result.
        if (SphericalDirectionAmount > 0)
            direction = Bend(direction, position, SphericalDirectionAmount);
        if (RandomDirectionAmount > 0)
            direction = Bend(direction, AnyDirection(ref random), RandomDirectionAmount);

        // The place is scaled, turned and then moved, but the direction is only turned, so an
        // uneven scale does not skew it.
        var turn = Engine.Rotation.FromEuler(Rotation);
        return new ShapePlace(Vector3.Transform(position * Scale, turn) + Position, Vector3.Transform(direction, turn), color);
    }

    /// <summary>Cones, discs and rings, whose places are chosen by an angle.</summary>
    private ShapePlace Round(ref ParticleRandom random, float time, float batch)
    {
        var (sin, cos) = MathF.SinCos(Along(ArcMode, ArcSpeed, ArcSpread, ref random, time, batch) * Arc * Radians);
        var outwards = new Vector3(cos, sin, 0);
        // Thickness 0 gives 1, which leaves only the outer edge; thickness 1 gives 0 and fills the
        // shape.
        var inner = 1 - Math.Clamp(RadiusThickness, 0, 1);
        // The square root distributes places evenly over the area.
        var part = MathF.Sqrt(float.Lerp(inner * inner, 1, random.Next()));
        if (ShapeType == ParticleShape.Circle)
            return new ShapePlace(outwards * (part * Radius), outwards, Color.White);

        if (ShapeType == ParticleShape.Donut)
        {
            // A second angle runs around the tube, whose centre line lies at Radius; particles fly
            // away from that line.
            var (up, away) = MathF.SinCos(random.Next() * MathF.Tau);
            var direction = outwards * away + Vector3.UnitZ * up;
            return new ShapePlace(outwards * Radius + direction * (DonutRadius * part), direction, Color.White);
        }

        // The tilt grows from the axis to the rim: with an angle of 30, a particle halfway out
        // flies at 15 degrees.
        var (tilt, forwards) = MathF.SinCos(Math.Clamp(Angle, 0, 90) * Radians * part);
        var flight = outwards * tilt + Vector3.UnitZ * forwards;
        var position = outwards * (part * Radius);
        return new ShapePlace(ShapeType == ParticleShape.ConeVolume ? position + flight * (Length * random.Next()) : position, flight, Color.White);
    }

    /// <summary>
    /// Volume grows with the cube of the radius, so the cube root spreads places evenly. With
    /// thickness 0.5 the draw runs from 0.125 to 1, and the distance from half the radius to the
    /// full one.
    /// </summary>
    private ShapePlace InBall(ref ParticleRandom random)
    {
        var direction = AnyDirection(ref random);
        if (ShapeType == ParticleShape.Hemisphere)
            direction.Z = MathF.Abs(direction.Z);

        var inner = 1 - Math.Clamp(RadiusThickness, 0, 1);
        return new ShapePlace(direction * (Radius * MathF.Cbrt(float.Lerp(inner * inner * inner, 1, random.Next()))), direction, Color.White);
    }

    private ShapePlace InBox(ref ParticleRandom random)
    {
        var place = new Vector3(random.Next(), random.Next(), random.Next()) - new Vector3(0.5f);
        // Particles on the shell have one axis fixed to a side, particles on an edge two.
        var free = (int)(random.Next() * 3);
        for (var axis = 0; axis < 3 && ShapeType != ParticleShape.Box; axis++)
        {
            // On a shell the axis numbered free is the one fixed to a side; on an edge the other
            // two are. CopySign keeps the side already drawn, and thickness 0 puts the place
            // exactly at 0.5.
            if (ShapeType == ParticleShape.BoxShell == (axis == free))
                place[axis] = MathF.CopySign(0.5f - 0.5f * Math.Clamp(BoxThickness[axis], 0, 1) * random.Next(), place[axis]);
        }

        return new ShapePlace(place, Vector3.UnitZ, Color.White);
    }

    /// <summary>A place from 0 to 1 along an arc or an edge.</summary>
    private static float Along(ShapeSpread mode, in MinMaxCurve speed, float spread, ref ParticleRandom random, float time, float batch)
    {
        var place = mode switch
        {
            ShapeSpread.Random => random.Next(),
            ShapeSpread.BurstSpread => batch,
            _ => time * speed.Evaluate(0),
        };
        // PingPong runs up and back, so 0.5 and 1.5 both give 0.5. The other modes keep the
        // fraction: 1.25 gives 0.25, and exactly 1 wraps to 0.
        place = mode == ShapeSpread.PingPong ? 1 - MathF.Abs(place % 2 - 1) : place - MathF.Floor(place);
        // A positive spread snaps to steps: with 0.25, a place of 0.6 becomes 0.5.
        return spread > 0 ? MathF.Floor(place / spread) * spread : place;
    }

    /// <summary>
    /// A uniform height with a uniform angle covers the unit sphere evenly, without crowding at the
    /// poles.
    /// </summary>
    private static Vector3 AnyDirection(ref ParticleRandom random)
    {
        var height = random.Next() * 2 - 1;
        var (sin, cos) = MathF.SinCos(random.Next() * MathF.Tau);
        var radius = MathF.Sqrt(1 - height * height);
        return new Vector3(radius * cos, radius * sin, height);
    }

    /// <summary>
    /// Blends towards another direction and returns unit length. If the target has almost no length
    /// the direction is kept, and if the two cancel out it is returned as it came, since neither
    /// case can be normalised.
    /// </summary>
    private static Vector3 Bend(Vector3 direction, Vector3 towards, float amount)
    {
        var bent = towards.LengthSquared() < 1e-10f ? direction : Vector3.Lerp(direction, Vector3.Normalize(towards), amount);
        return bent.LengthSquared() < 1e-10f ? direction : Vector3.Normalize(bent);
    }
}
