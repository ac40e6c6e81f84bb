/*
 * Runs the current runtime frame by frame, mixes the sound of each frame, and gathers it as 16-bit
 * samples behind space for a header. The same samples go to a LoudnessMeter, whose summary is
 * printed at the end. The content must already be shown, and the runtime's real clock must be a
 * SkippingClock, or the cast fails.
 */
using System.Buffers.Binary;
using System.Globalization;

namespace Thicket.Views;

/// <summary>Records the sound of a minute to a wave file, and prints its loudness.</summary>
internal static partial class SoundRecording
{
    [Dependency] private static partial AudioSystem Audio { get; }

    /// <summary>
    /// Soundboard spreads its events over 60 seconds by a number of its own. Ten events start 6
    /// seconds apart, the last at 54, so a shorter recording would miss some.
    /// </summary>
    private const int Seconds = 60;
    private const int FramesPerSecond = 60;
    private const int Channels = 2;
    private const int HeaderBytes = 44;

    /// <summary>
    /// Seconds to calculate the sounds. They are calculated on other threads, and the recorded minute passes faster than real time.
    /// </summary>
    private const int SecondsToPrepare = 8;

    public static void Write(string file)
    {
        var runtime = Runtime.Current;
        Audio.Mixer.HasDevice = true;
        runtime.Frame(1.0 / FramesPerSecond);
        Thread.Sleep(TimeSpan.FromSeconds(SecondsToPrepare));
        Audio.Calculation.Wait();
        var board = runtime.Scenes.FindFirst<Soundboard>();
        var meter = new LoudnessMeter();
        var samples = new float[AudioClip.Rate / FramesPerSecond * Channels];
        var bytes = new byte[HeaderBytes + Seconds * FramesPerSecond * samples.Length * sizeof(short)];
        var place = HeaderBytes;
        for (var frame = 0; frame < Seconds * FramesPerSecond; frame++)
        {
            ((SkippingClock)runtime.Options.RealClock).Skip(1f / FramesPerSecond);
            // Other content has no board and is recorded as it sounds by itself. A board starts at
            // most one event per call, the first in frame 0.
            if (board.Exists())
                board.PlayUntil((float)frame / FramesPerSecond);

            runtime.Frame(1.0 / FramesPerSecond);
            Audio.Mixer.Mix(samples);
            meter.Add(samples);
            foreach (var sample in samples)
            {
                // Without the clamp, a sample beyond 1 would not fit into a short. 0.5 becomes
                // 16383. The meter has already seen the unclamped value.
                BinaryPrimitives.WriteInt16LittleEndian(bytes.AsSpan(place), (short)(Math.Clamp(sample, -1, 1) * short.MaxValue));
                place += sizeof(short);
            }
        }

        WriteHeader(bytes);
        File.WriteAllBytes(file, bytes);
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{meter}"));
    }

    /// <summary>
    /// Needs the whole file, not just its first 44 bytes, because both sizes come from the length
    /// of the span.
    /// </summary>
    private static void WriteHeader(Span<byte> bytes)
    {
        "RIFF"u8.CopyTo(bytes);
        // The size leaves out the 8 bytes of the tag and of this number itself.
        BinaryPrimitives.WriteInt32LittleEndian(bytes[4..], bytes.Length - 8);
        "WAVEfmt "u8.CopyTo(bytes[8..]);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[16..], 16);
        BinaryPrimitives.WriteInt16LittleEndian(bytes[20..], 1);
        BinaryPrimitives.WriteInt16LittleEndian(bytes[22..], Channels);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[24..], AudioClip.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[28..], AudioClip.Rate * Channels * sizeof(short));
        BinaryPrimitives.WriteInt16LittleEndian(bytes[32..], Channels * sizeof(short));
        BinaryPrimitives.WriteInt16LittleEndian(bytes[34..], 16);
        "data"u8.CopyTo(bytes[36..]);
        BinaryPrimitives.WriteInt32LittleEndian(bytes[40..], bytes.Length - HeaderBytes);
    }
}
