using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>The calculated sounds of a bank as they lie on disk: how many samples each has, then all samples.</summary>
internal static class BankFile
{
    /// <summary>What is longer is read while it plays: music would take most of the memory, and is silent most of the time.</summary>
    private const int LongestInMemory = 2 * AudioClip.Rate;

    public static void Write(BinaryWriter writer, IReadOnlyList<ISamples[]> sounds)
    {
        writer.Write(sounds.Count);
        foreach (var clips in sounds)
        {
            writer.Write(clips.Length);
            foreach (var clip in clips)
            {
                writer.Write(clip.Frames * clip.Channels);
                writer.Write(clip.Channels);
            }
        }

        foreach (var clip in sounds.SelectMany(static clips => clips))
        {
            var samples = new short[clip.Frames * clip.Channels];
            clip.Read(0, samples);
            writer.Write(MemoryMarshal.AsBytes(samples.AsSpan()));
        }
    }

    /// <exception cref="IOException">The file is damaged.</exception>
    public static ISamples[][] Read(string path)
    {
        using var reader = new BinaryReader(File.OpenRead(path));
        var lengths = new (int Samples, int Channels)[reader.ReadInt32()][];
        foreach (ref var clips in lengths.AsSpan())
        {
            clips = new (int, int)[reader.ReadInt32()];
            foreach (ref var clip in clips.AsSpan())
                clip = (reader.ReadInt32(), reader.ReadInt32());
        }

        var stream = reader.BaseStream;
        if (stream.Length != stream.Position + lengths.Sum(static clips => clips.Sum(static clip => (long)clip.Samples * sizeof(short))))
            throw new EndOfStreamException("It is not as long as it says.");

        var file = new Lazy<SafeFileHandle>(() => File.OpenHandle(path, share: FileShare.Read | FileShare.Delete));
        return [.. lengths.Select(clips => clips.Select(clip => Read(stream, file, clip.Samples, clip.Channels)).ToArray())];
    }

    private static ISamples Read(Stream stream, Lazy<SafeFileHandle> file, int length, int channels)
    {
        if (length > LongestInMemory)
        {
            var place = stream.Position;
            stream.Position += length * sizeof(short);
            return new LongClip(file.Value, place, length / channels, channels);
        }

        var samples = new short[length];
        stream.ReadExactly(MemoryMarshal.AsBytes(samples.AsSpan()));
        return new AudioClip(samples, channels);
    }

    /// <summary>Stays on disk. The system reads ahead for whoever reads on.</summary>
    private sealed class LongClip(SafeFileHandle file, long place, int frames, int channels) : ISamples
    {
        public int Frames => frames;
        public int Channels => channels;

        public void Read(int frame, Span<short> samples)
        {
            var bytes = MemoryMarshal.AsBytes(samples);
            var read = 0;
            try
            {
                read = RandomAccess.Read(file, bytes, place + (long)frame * channels * sizeof(short));
            }
            catch (IOException)
            {
                // A disk that fails is no reason for more than silence.
            }

            bytes[read..].Clear();
        }
    }
}
