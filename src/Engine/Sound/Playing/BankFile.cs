using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;

namespace Engine;

/// <summary>
/// The file format of a bank's calculated sounds: the number of samples of each, then all samples. Sounds are read from disk while they
/// play, because most are silent most of the time.
/// </summary>
internal static class BankFile
{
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
        var place = stream.Position;
        var file = File.OpenHandle(path, share: FileShare.Read | FileShare.Delete);
        ISamples[][] sounds = [.. lengths.Select(clips => clips.Select(clip => Place(clip.Samples, clip.Channels)).ToArray())];
        if (stream.Length != place)
            throw new EndOfStreamException("It is not as long as it says.");

        // Reads the whole file once, so that it is in the system's file cache and a sudden sound need not wait for the disk.
        stream.CopyTo(Stream.Null);
        return sounds;

        ISamples Place(int samples, int channels)
        {
            var start = place;
            place += samples * (long)sizeof(short);
            return new FileClip(file, start, samples / channels, channels);
        }
    }

    private sealed class FileClip(SafeFileHandle file, long place, int frames, int channels) : ISamples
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
                // If the disk fails, the sound is silent.
            }

            bytes[read..].Clear();
        }
    }
}
