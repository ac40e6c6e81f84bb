/*
 * Samples a recipe at evenly spaced times from 0 to 1 and stores the results as bone and shape
 * tracks. Bake gathers each target that a key, curve or wave touches, then evaluates it per frame
 * through Value, which adds curves and waves to the keyed pose. Bone rotations also pass through
 * Turn, which may need those of the parents.
 */
using System.Numerics;
using Engine.Sculpting;

namespace Engine.Animation;

/// <summary>Computes all frames of a clip from its recipe, so that playback only looks them up.</summary>
public static class ClipBaker
{
    private const float FramesPerSecond = 60;

    public static ClipTracks Bake(ClipRecipe recipe)
    {
        var channels = Channels(recipe);
        var targets = channels.Keys
            .Union(recipe.Curves.Select(static curve => curve.Target))
            .Union(recipe.Waves.SelectMany(static wave => wave.Values.Keys))
            .ToHashSet();
        // Both ends get a frame, so one second gives 61; at least two keep the divisor in Frames
        // above zero.
        var frames = Math.Max(2, (int)MathF.Ceiling(recipe.Length * FramesPerSecond) + 1);
        var bones = targets.Where(static target => target.Channel != PoseChannel.Shape).Select(static target => target.Bone).Distinct();
        BoneTrack[] tracks = [.. bones.Select(bone => new BoneTrack(bone, Frames(frames, time => Pose(bone, time))))];
        var shapes = targets.Where(static target => target.Channel == PoseChannel.Shape);
        return new ClipTracks(
            recipe.Floats ? tracks : recipe.Skeleton.Ground(tracks),
            [.. shapes.Select(shape => new ShapeTrack(shape.Bone, Frames(frames, time => Value(shape, time).X)))]);

        BonePose Pose(string bone, float time) => new(
            Turn(bone, time),
            Value(new PoseTarget(bone, PoseChannel.Move), time),
            Value(new PoseTarget(bone, PoseChannel.Scale), time));

        Quaternion Turn(string bone, float time)
        {
            var turn = Rotation.FromEuler(Value(new PoseTarget(bone, PoseChannel.Turn), time));
            var facing = new PoseTarget(bone, PoseChannel.Facing);
            // Facing is independent of the parents: their combined rotation is cancelled first,
            // and the bone's own turn still applies within the new direction.
            return targets.Contains(facing) ? Quaternion.Inverse(Above(bone, time)) * Rotation.FromEuler(Value(facing, time)) * turn : turn;
        }

        // Recurses up to a bone without a parent, using Turn so that a parent's own facing counts
        // too.
        Quaternion Above(string bone, float time) =>
            recipe.Skeleton.Find(bone) is { Parent: { Length: > 0 } parent } ? Above(parent, time) * Turn(parent, time) : Quaternion.Identity;

        Vector3 Value(PoseTarget target, float time)
        {
            if (!targets.Contains(target))
                return target.Rest;

            // In a loop, a delay of 0.3 at time 0.1 reads 0.8, from the previous round; otherwise
            // the bone waits at its start.
            if (recipe.Delays.TryGetValue(target.Bone, out var delay))
                time = recipe.Loops ? time - delay - MathF.Floor(time - delay) : MathF.Max(time - delay, 0);

            var value = channels.TryGetValue(target, out var channel) ? channel.At(time) : target.Rest;
            foreach (var curve in recipe.Curves)
            {
                if (curve.Target == target)
                    value += curve.Axis * curve.Curve.Evaluate(time);
            }

            foreach (var wave in recipe.Waves)
            {
                if (wave.Values.TryGetValue(target, out var amount))
                    value += amount * (wave.Drifts ? Drift(wave, target, time) : new Vector3(MathF.Sin((wave.Cycles * time + wave.Phase) * MathF.Tau)));
            }

            return value;
        }
    }

    private static T[] Frames<T>(int count, Func<float, T> at)
    {
        var frames = new T[count];
        for (var i = 0; i < count; i++)
            frames[i] = at(i / (count - 1f));

        return frames;
    }

    private static Dictionary<PoseTarget, KeyedChannel> Channels(ClipRecipe recipe)
    {
        var keys = recipe.Keys.OrderBy(static key => key.Time).ToList();
        // The second half repeats the first with sides swapped: a key at 0.25 returns mirrored at
        // 0.75. Times stay ascending if the recipe's keys lie before 0.5.
        if (recipe.Mirrors)
            keys.AddRange(keys.ConvertAll(static key => new PoseKey(
                key.Time + 0.5f,
                key.Ease,
                key.Values.ToDictionary(static pair => pair.Key.Mirrored, static pair => pair.Key.Mirror(pair.Value)))));

        var channels = new Dictionary<PoseTarget, KeyedChannel>();
        foreach (var key in keys)
        {
            foreach (var (target, value) in key.Values)
            {
                if (!channels.TryGetValue(target, out var channel))
                    channels.Add(target, channel = new KeyedChannel(recipe.Loops));

                channel.Add(key.Time, value, key.Ease);
            }
        }

        return channels;
    }

    /// <summary>Smooth noise from -1 to 1 that ends where it began.</summary>
    private static Vector3 Drift(PoseWave wave, PoseTarget target, float time)
    {
        // Blends between random points, one per cycle. The modulo closes the loop: with 4 cycles,
        // time 1 gives step 4, which is point 0 again.
        var place = time * wave.Cycles;
        var step = (int)MathF.Floor(place);
        var share = place - step;
        // Eases the blend so that the speed is zero at each point and the motion has no kinks
        // there.
        share = share * share * (3 - 2 * share);
        // Bones and channels get different seeds, so that they do not sway in unison.
        var seed = Animator.HashOf(target.Bone) + (int)(wave.Phase * 1000) + (int)target.Channel;
        return Vector3.Lerp(Random(seed, step % wave.Cycles), Random(seed, (step + 1) % wave.Cycles), share);
    }

    /// <summary>
    /// Three numbers per step give each axis its own value without overlapping the next step.
    /// </summary>
    private static Vector3 Random(int seed, int step) => new(Hash(seed, step * 3), Hash(seed, step * 3 + 1), Hash(seed, step * 3 + 2));

    private static float Hash(int seed, int step)
    {
        // The products are meant to wrap around; the same seed and step give the same result.
        var mixed = unchecked((uint)(seed * 374761393 + step * 668265263));
        mixed = (mixed ^ (mixed >> 13)) * 1274126177;
        // The low 16 bits, 0 to 65535, are mapped to -1 to 1.
        return ((mixed ^ (mixed >> 16)) & 0xFFFF) / 32767.5f - 1;
    }
}
