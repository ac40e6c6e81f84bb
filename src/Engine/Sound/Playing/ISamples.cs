namespace Engine;

/// <summary>The samples of one variation of a sound, in memory or in a file.</summary>
internal interface ISamples
{
    int Frames { get; }

    /// <summary>The number of channels: 1 for mono, 2 for interleaved left and right.</summary>
    int Channels { get; }

    /// <summary>Fills a buffer with samples from a frame on; the clip must have that many.</summary>
    void Read(int frame, Span<short> samples);
}
