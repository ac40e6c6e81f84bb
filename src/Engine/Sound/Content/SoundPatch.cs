namespace Engine;

/// <summary>A sound made of a few synthesised layers.</summary>
public sealed partial class SoundPatch : SoundSource
{
    [Field] public List<ToneLayer> Layers { get; set; } = [];

    /// <summary>The number of variations, whose random deviations differ.</summary>
    [Field] public int Variations { get; set; } = 1;

    /// <summary>The amount of reverb from 0 to 1, and the seconds until it has died away.</summary>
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
