/*
 * Rewrites the hips track of a clip so that the lowest contact point of each frame rests at the
 * height the clip gives the hips' movement. Ground poses both legs per frame, Lowest walks each
 * chain from hips to foot, and Place builds the matrix of one bone relative to its parent. Tracks
 * of other bones pass through unchanged.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Sculpting;

namespace Game.Match.Animals;

/// <summary>Moves an animal vertically so that its lowest foot, knee or seat touches the floor, however its legs are bent.</summary>
internal static class Footing
{
    private const string Hips = "Hips";
    private const float KneeRadius = 0.05f;
    private const float SeatRadius = 0.19f;

    private static readonly Vector3 Heel = new(0, 0, -0.06f);
    private static readonly Vector3 Toes = new(0, 0, 0.13f);
    private static readonly Dictionary<string, Bone> Skeleton = AnimalSkeleton.Bones.ToDictionary(static bone => bone.Name);

    /// <summary>Applies this to a clip that moves the hips or legs. Heights of the hips in the clip are then relative to the floor.</summary>
    public static BoneTrack[] Ground(BoneTrack[] tracks)
    {
        string[][] legs = [["UpperLegL", "LowerLegL", "FootL"], ["UpperLegR", "LowerLegR", "FootR"]];
        if (!tracks.Any(track => track.Bone == Hips || legs.Any(leg => leg.Contains(track.Bone))))
            return tracks;

        var byBone = tracks.ToDictionary(static track => track.Bone, static track => track.Frames);
        // The first track sets the number of frames, so the others must have at least as many, and
        // a bone may occur only once.
        var grounded = new BonePose[tracks[0].Frames.Length];
        for (var i = 0; i < grounded.Length; i++)
        {
            var hips = Frame(Hips, i);
            // The hips' own movement is left out of the measurement and added afterwards. With a
            // movement of 0.1 and a lowest point at -0.05, the hips move by 0.15 and the lowest
            // point ends 0.1 above the floor.
            var lowest = legs.Min(leg => Lowest(leg, i, hips with { Move = Vector3.Zero }));
            grounded[i] = hips with { Move = hips.Move - new Vector3(0, lowest, 0) };
        }

        return [.. tracks.Where(static track => track.Bone != Hips), new BoneTrack(Hips, grounded)];

        BonePose Frame(string bone, int frame) => byBone.TryGetValue(bone, out var frames) ? frames[frame] : BonePose.Rest;

        float Lowest(string[] leg, int frame, BonePose hips)
        {
            var above = Place(Hips, hips);
            var seat = above.Translation.Y - SeatRadius * hips.Scale.Y;
            var knee = float.MaxValue;
            foreach (var bone in leg)
            {
                // Vectors are rows here, so the child's matrix stands left of its parent's;
                // swapping them would misplace each joint below a turned one.
                above = Place(bone, Frame(bone, frame)) * above;
                knee = bone == leg[1] ? above.Translation.Y - KneeRadius : knee;
            }

            // Drops from the foot bone to the floor of the rest pose, from where heel and toes are
            // offset; the lower of the two counts when the foot tilts.
            var sole = new Vector3(0, -Skeleton[leg[^1]].Position.Y, 0);
            var foot = MathF.Min(Vector3.Transform(sole + Heel, above).Y, Vector3.Transform(sole + Toes, above).Y);
            return MathF.Min(seat, MathF.Min(knee, foot));
        }
    }

    private static Matrix4x4 Place(string name, BonePose pose)
    {
        var bone = Skeleton[name];
        var parent = Skeleton.TryGetValue(bone.Parent, out var found) ? found.Position : Vector3.Zero;
        var matrix = Matrix4x4.CreateScale(pose.Scale) * Matrix4x4.CreateFromQuaternion(pose.Turn);
        matrix.Translation = bone.Position - parent + pose.Move;
        return matrix;
    }
}
