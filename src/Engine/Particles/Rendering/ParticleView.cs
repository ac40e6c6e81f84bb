/*
 * Places flat particles in the world for one camera and one draw. The constructor chooses the axes
 * that all particles share, from the alignment and then the render mode. Place starts from these
 * axes for each particle and applies facing, size limits, stretching or roll, mirroring and pivot,
 * in that order.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Particles;

/// <summary>Computes the orientation and size of flat particles for one camera.</summary>
internal readonly ref struct ParticleView
{
    private readonly ParticleSystemRenderer _renderer;
    private readonly ParticleSpace _space;
    private readonly Vector3 _eye;
    private readonly Vector3 _forward;
    private readonly Vector3 _right;
    private readonly Vector3 _up;

    /// <summary>
    /// The height of the view in world units: at distance 1 for a perspective camera, at any distance for an orthographic one.
    /// </summary>
    private readonly float _height;
    private readonly bool _isOrthographic;

    public ParticleView(ParticleSystemRenderer renderer, DrawList list, in ParticleSpace space)
    {
        (_renderer, _space, _eye) = (renderer, space, list.ViewPosition);
        var camera = list.Camera;
        // World alignment has no transform and falls back to the world's X and Y axes below.
        var turned = renderer.Alignment switch
        {
            ParticleAlignment.World => null,
            ParticleAlignment.Local => renderer.Transform,
            _ => camera.Transform,
        };
        (_right, _up) = turned.Exists() ? (turned.Right, turned.Up) : (Vector3.UnitX, Vector3.UnitY);
        _forward = camera.Transform.Forward;
        // These two modes replace the axes that the alignment chose.
        if (renderer.RenderMode == ParticleRenderMode.HorizontalBillboard)
            (_right, _up) = (Vector3.UnitX, Vector3.UnitZ);
        else if (renderer.RenderMode == ParticleRenderMode.VerticalBillboard)
            (_right, _up) = (Across(Vector3.UnitY, _forward), Vector3.UnitY);

        _isOrthographic = camera.Orthographic;
        // M22 is 1 / tan(half the view angle) in perspective, so 60 degrees give about 1.15. In an
        // orthographic projection it is 2 / height.
        _height = 2 / camera.Projection.M22;
    }

    /// <summary>The matrix that places the unit square in the world.</summary>
    public Matrix4x4 Place(ParticleBuffer particles, int i)
    {
        var position = Vector3.Transform(particles.Positions[i], _space.ToWorld);
        var size = particles.Sizes[i] * _space.Scale;
        var (right, up) = (_right, _up);
        if (_renderer.Alignment == ParticleAlignment.Facing)
        {
            right = Across(_up, position - _eye);
            up = Vector3.Normalize(Vector3.Cross(position - _eye, right));
        }

        // The view's height at the particle's depth. The minimum of 0.01 keeps the limits usable
        // for particles at or behind the camera.
        var seen = _height * (_isOrthographic ? 1 : MathF.Max(0.01f, Vector3.Dot(position - _eye, _forward)));
        // Only the width is limited, and all axes shrink or grow by the same factor: a 4 by 6
        // particle with a limit of 2 becomes 2 by 3. The inner maximum keeps the upper limit from
        // falling below the lower one, for which Math.Clamp throws.
        if (size.X > 0)
            size *= Math.Clamp(size.X, _renderer.MinParticleSize * seen, MathF.Max(_renderer.MinParticleSize, _renderer.MaxParticleSize) * seen) / size.X;

        if (_renderer.RenderMode == ParticleRenderMode.Stretch)
        {
            var velocity = Vector3.TransformNormal(particles.Velocities[i] + particles.Drifts[i], _space.ToWorld);
            var speed = velocity.Length();
            up = speed > 1e-4f ? velocity / speed : up;
            right = Across(up, position - _eye);
            // Size 1, LengthScale 2, speed 10 and VelocityScale 0.1 give a length of 3.
            size.Y = size.Y * _renderer.LengthScale + speed * _renderer.VelocityScale;
            // The front end of a stretched particle stays at the particle's place.
            position -= up * ((size.Y - size.X) / 2);
        }
        else if (particles.Rotations[i].Z != 0 && _renderer.AllowRoll)
        {
            var (sin, cos) = MathF.SinCos(particles.Rotations[i].Z * (MathF.PI / 180));
            (right, up) = (right * cos + up * sin, up * cos - right * sin);
        }

        if (_renderer.Flip != default)
        {
            // One number decides both axes: with a Flip of 0.3 and 0.5, 0.2 mirrors both and 0.4
            // only the vertical one.
            var chance = particles.Draw(i, Roll.Mesh);
            size *= new Vector3(chance < _renderer.Flip.X ? -1 : 1, chance < _renderer.Flip.Y ? -1 : 1, 1);
        }

        (right, up) = (right * size.X, up * size.Y);
        // The axes already contain size and mirroring, so the pivot scales and flips with the
        // particle.
        position += right * _renderer.Pivot.X + up * _renderer.Pivot.Y;
        var towards = Vector3.Normalize(_eye - position);
        return new Matrix4x4(
            right.X, right.Y, right.Z, 0, up.X, up.Y, up.Z, 0, towards.X, towards.Y, towards.Z, 0, position.X, position.Y, position.Z, 1);
    }

    /// <summary>
    /// A unit vector at right angles to both inputs. Parallel inputs have none, and normalizing
    /// their zero product would give NaN, so the X axis stands in.
    /// </summary>
    private static Vector3 Across(Vector3 up, Vector3 forward)
    {
        var side = Vector3.Cross(up, forward);
        return side.LengthSquared() > 1e-10f ? Vector3.Normalize(side) : Vector3.UnitX;
    }
}
