namespace Engine.Animation;

/// <summary>Which bones and shapes of a rig the tracks of a clip move; -1 for those that it lacks.</summary>
internal sealed record ClipBinding(AnimationClip Clip, int[] Bones, int[] Shapes)
{
    private readonly BoneTrack[] _tracks = Clip.Bones;

    /// <summary>False once the clip's content was replaced.</summary>
    public bool IsCurrent => _tracks == Clip.Bones;
}
