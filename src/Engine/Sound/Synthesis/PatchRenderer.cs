/*
 * Renders each layer of a patch into one mono buffer, adds the room's echo in place, then
 * normalizes the result. A looping patch is cross-faded first, any other is trimmed of silence.
 */
namespace Engine;

/// <summary>Calculates the samples of a patch.</summary>
internal static class PatchRenderer
{
    public static AudioClip Render(SoundPatch patch, int variation)
    {
        var dry = patch.Layers.Count == 0 ? 0.01f : patch.Layers.Max(static layer => LayerRenderer.Length(layer));
        var tail = patch.Room > 0 ? patch.RoomDecay : 0;
        var buffer = new float[(int)((dry + tail) * AudioClip.Rate) + 1];
        // The seed follows from the variation and the layer's index: variation 2 and index 3 give
        // 2301.
        for (var i = 0; i < patch.Layers.Count; i++)
            LayerRenderer.Add(patch.Layers[i], buffer, (uint)(variation * 1000 + i * 100 + 1));

        RoomEcho.Add(buffer, patch.Room, patch.RoomDecay);
        return AudioClip.Normalized(patch.Loop ? Seamless(buffer) : AudioClip.WithoutSilence(buffer, channels: 1), channels: 1);
    }

    /// <summary>Cross-fades the last quarter into the beginning, so that the sound can loop.</summary>
    private static ReadOnlySpan<float> Seamless(float[] buffer)
    {
        var overlap = buffer.Length / 4;
        var length = buffer.Length - overlap;
        for (var i = 0; i < overlap; i++)
        {
            // The squares of both factors add up to 1, which keeps the loudness even. With 1000
            // samples, sample 0 becomes the old 750, which continues the last returned one, 749.
            var (entering, leaving) = MathF.SinCos(i / (float)overlap * MathF.PI / 2);
            buffer[i] = buffer[i] * entering + buffer[length + i] * leaving;
        }

        return buffer.AsSpan(0, length);
    }
}
