/*
 * Collects weighted sums for bones and blend shapes, each at its index in the rig. A round begins
 * with Clear, goes on with Add for each clip or for a whole other mix, and ends with LayOver,
 * which hands the result to the rig. The weights need not add up to 1, because each sum keeps its
 * total weight for the mean.
 */
namespace Engine.Animation;

/// <summary>The weighted sum of the poses that several clips give to all bones and shapes.</summary>
internal sealed class PoseMix
{
    /// <summary>
    /// Both arrays grow to the highest index seen and keep that size; entries that no clip touched
    /// have weight 0, and LayOver skips them.
    /// </summary>
    private MixedPose[] _bones = [];
    private (float Value, float Weight)[] _shapes = [];

    public void Clear()
    {
        Array.Clear(_bones);
        Array.Clear(_shapes);
    }

    /// <param name="time">The place in the clip, from 0 to 1.</param>
    public void Add(ClipBinding binding, float time, float weight)
    {
        var tracks = binding.Clip.Bones;
        for (var i = 0; i < tracks.Length; i++)
        {
            var bone = binding.Bones[i];
            if (bone < 0)
                continue;

            if (bone >= _bones.Length)
                Array.Resize(ref _bones, bone + 1);

            var frames = tracks[i].Frames;
            var frame = AnimationClip.FrameAt(time, frames.Length, out var share);
            // After the last frame the index is capped, so that frame is mixed with itself.
            _bones[bone].Add(BonePose.Between(frames[frame], frames[Math.Min(frame + 1, frames.Length - 1)], share), weight);
        }

        for (var i = 0; i < binding.Shapes.Length; i++)
        {
            var shape = binding.Shapes[i];
            if (shape < 0)
                continue;

            if (shape >= _shapes.Length)
                Array.Resize(ref _shapes, shape + 1);

            var frames = binding.Clip.Shapes[i].Frames;
            var frame = AnimationClip.FrameAt(time, frames.Length, out var share);
            var value = frames[frame] + (frames[Math.Min(frame + 1, frames.Length - 1)] - frames[frame]) * share;
            _shapes[shape] = (_shapes[shape].Value + value * weight, _shapes[shape].Weight + weight);
        }
    }

    public void Add(PoseMix other, float weight)
    {
        if (_bones.Length < other._bones.Length)
            Array.Resize(ref _bones, other._bones.Length);

        if (_shapes.Length < other._shapes.Length)
            Array.Resize(ref _shapes, other._shapes.Length);

        // The other mix's weights are scaled along with its sums, so its means stay the same; a
        // weight of 1 after Clear makes a copy.
        for (var i = 0; i < other._bones.Length; i++)
            _bones[i].Add(other._bones[i], weight);

        for (var i = 0; i < other._shapes.Length; i++)
            _shapes[i] = (_shapes[i].Value + other._shapes[i].Value * weight, _shapes[i].Weight + other._shapes[i].Weight * weight);
    }

    /// <param name="mask">Which bones may move; null for all.</param>
    public void LayOver(BoneRig rig, float weight, LayerMode mode = LayerMode.Override, bool[]? mask = null)
    {
        for (var i = 0; i < _bones.Length; i++)
        {
            if (_bones[i].Weight <= 0 || (mask != null && !mask[i]))
                continue;

            if (mode == LayerMode.Override)
                rig.Override(i, _bones[i], weight);
            else
                rig.Add(i, _bones[i], weight);
        }

        for (var i = 0; i < _shapes.Length; i++)
        {
            // A shape of 0.8 from one clip at weight 0.5 has the sum 0.4: the mean is 0.8 again,
            // laid over at half strength. Mask and mode concern only bones.
            if (_shapes[i].Weight > 0)
                rig.BlendShape(i, _shapes[i].Value / _shapes[i].Weight, MathF.Min(_shapes[i].Weight, 1) * weight);
        }
    }
}
