using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>Keeps meshed models on disk; a damaged or missing file counts as none.</summary>
internal static class ModelFile
{
    /// <summary>Changes with every build of the engine, because the same text may then give another mesh.</summary>
    public static string Format { get; } = typeof(ModelFile).Module.ModuleVersionId.ToString();

    public static Mesh? TryRead(string path)
    {
        if (!File.Exists(path))
            return null;

        try
        {
            using var reader = new BinaryReader(File.OpenRead(path));
            var mesh = Read(reader);
            for (var level = mesh; reader.ReadBoolean(); level = level.Simpler)
                level.Simpler = Read(reader);

            return mesh;
        }
        catch (Exception exception) when (exception is IOException or OverflowException or ArgumentException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static Mesh Read(BinaryReader reader)
    {
        var (vertices, indices, weights, bones) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        var mesh = new Mesh { BoneWeights = new BoneWeights[weights], BindPoses = new Matrix4x4[bones] };
        mesh.Resize(vertices, indices);
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.Vertices));
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.Indices));
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.BoneWeights.AsSpan()));
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.BindPoses.AsSpan()));
        mesh.RecalculateBounds();
        return mesh;
    }

    public static void Write(string path, Mesh mesh)
    {
        try
        {
            var folder = Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            foreach (var outdated in folder.GetFiles($"{mesh.Name}-*.mesh"))
                outdated.Delete();

            var unfinished = $"{path}.{Environment.ProcessId}-{Environment.CurrentManagedThreadId}";
            using (var writer = new BinaryWriter(File.Create(unfinished)))
            {
                Write(writer, mesh);
                for (var simpler = mesh.Simpler; simpler.Exists(); simpler = simpler.Simpler)
                {
                    writer.Write(true);
                    Write(writer, simpler);
                }

                writer.Write(false);
            }

            File.Move(unfinished, path, overwrite: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cannot keep {path}: {exception.Message}");
        }
    }

    private static void Write(BinaryWriter writer, Mesh mesh)
    {
        writer.Write(mesh.VertexCount);
        writer.Write(mesh.IndexCount);
        writer.Write(mesh.BoneWeights.Length);
        writer.Write(mesh.BindPoses.Length);
        writer.Write(MemoryMarshal.AsBytes(mesh.Vertices));
        writer.Write(MemoryMarshal.AsBytes(mesh.Indices));
        writer.Write(MemoryMarshal.AsBytes(mesh.BoneWeights.AsSpan()));
        writer.Write(MemoryMarshal.AsBytes(mesh.BindPoses.AsSpan()));
    }
}
