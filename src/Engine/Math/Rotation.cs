using System.Numerics;

namespace Engine;

/// <summary>Rotations from and to degrees and directions, in the engine's left-handed space.</summary>
public static class Rotation
{
    /// <summary>Creates a rotation from degrees about X, Y and Z, applied in the order Z, X, Y.</summary>
    public static Quaternion FromEuler(Vector3 degrees)
    {
        var radians = degrees * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    public static Quaternion FromEuler(float x, float y, float z) => FromEuler(new Vector3(x, y, z));

    /// <summary>A turn about the vertical axis; positive turns +Z towards +X.</summary>
    public static Quaternion Yaw(float degrees) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * (MathF.PI / 180));

    /// <summary>The rotation about the vertical axis, in degrees, from +Z to a direction.</summary>
    public static float YawOf(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * (180 / MathF.PI);

    /// <summary>Turns +Z to a direction, with +Y as near to "up" as that allows.</summary>
    public static Quaternion Look(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;

        var z = Vector3.Normalize(forward);
        var x = Vector3.Cross(up, z);
        x = x.LengthSquared() < 1e-12f ? Vector3.Normalize(Vector3.Cross(MathF.Abs(z.Y) < 0.9f ? Vector3.UnitY : -Vector3.UnitZ * MathF.Sign(z.Y), z)) : Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1));
    }

    /// <summary>Degrees from 0 to 360 about X, Y and Z that <see cref="FromEuler(Vector3)"/> turns back into the rotation.</summary>
    public static Vector3 ToEuler(this Quaternion rotation)
    {
        var matrix = Matrix4x4.CreateFromQuaternion(rotation);
        var pitch = MathF.Asin(Math.Clamp(-matrix.M32, -1, 1));
        float yaw, roll;
        if (MathF.Abs(matrix.M32) < 0.99999f)
        {
            yaw = MathF.Atan2(matrix.M31, matrix.M33);
            roll = MathF.Atan2(matrix.M12, matrix.M22);
        }
        else
        {
            yaw = MathF.Atan2(-matrix.M13, matrix.M11);
            roll = 0;
        }

        return new Vector3(Wrap(pitch), Wrap(yaw), Wrap(roll));
    }

    private static float Wrap(float radians)
    {
        var degrees = radians * (180 / MathF.PI);
        return degrees < -1e-4f ? degrees + 360 : MathF.Max(degrees, 0);
    }
}
