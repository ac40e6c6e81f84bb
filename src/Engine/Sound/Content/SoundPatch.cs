namespace Engine;

/// <summary>A sound made of a few synthesised layers.</summary>
public sealed partial class SoundPatch : SoundSource
{
    [Field] public List<ToneLayer> Layers { get; set; } = [];

    /// <summary>How many versions are made, with their scatter drawn anew.</summary>
    [Field] public int Variations { get; set; } = 1;

    /// <summary>Share of the sound that comes back from a room, and the seconds in which the room falls silent.</summary>
    [Field] public float Room { get; set; }
    [Field] public float RoomDecay { get; set; } = 0.4f;

    public override AudioClip[] Render()
    {
        var clips = new AudioClip[Math.Max(1, Variations)];
        for (var i = 0; i < clips.Length; i++)
            clips[i] = PatchRenderer.Render(this, i);

        return clips;
    }
}
