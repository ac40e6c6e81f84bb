namespace Engine;

/// <summary>One variation of a sound, from wherever its samples come.</summary>
internal interface ISamples
{
    int Frames { get; }

    /// <summary>1, or 2 with left and right in turn.</summary>
    int Channels { get; }

    /// <summary>Fills a buffer with samples from a frame on, which has as many.</summary>
    void Read(int frame, Span<short> samples);
}
