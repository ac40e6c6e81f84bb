namespace Engine.Animation;

/// <summary>The indices of the rig's bones and shapes that the tracks of a clip move; -1 for those that the rig lacks.</summary>
internal sealed record ClipBinding(AnimationClip Clip, int[] Bones, int[] Shapes)
{
    private readonly BoneTrack[] _tracks = Clip.Bones;

    /// <summary>False once the clip was reloaded with other content.</summary>
    public bool IsCurrent => _tracks == Clip.Bones;
}
