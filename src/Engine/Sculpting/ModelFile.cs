/*
 * Stores a mesh as a chain of levels, the most detailed first, and rebuilds the chain through
 * Simpler. A true byte precedes each further level and a false byte ends the file. Reading and
 * writing must keep the same order of fields, because the data carries no tags. Arrays are raw
 * memory, so the layout of the vertex, weight and matrix structs is part of the format.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Rendering;

namespace Engine.Sculpting;

/// <summary>The file format of finished meshes, each with its lower levels of detail.</summary>
internal static class ModelFile
{
    public static Mesh Read(string path)
    {
        using var reader = new BinaryReader(File.OpenRead(path));
        var mesh = Read(reader);
        // A file of zeros parses as an empty mesh: five counts of 4 bytes and one false byte, 21
        // bytes in all. Only the length check below tells it from a real one.
        for (var level = mesh; reader.ReadBoolean(); level = level.Simpler)
            level.Simpler = Read(reader);

        // A power cut can leave a file full of zeros, which would be an invisible model.
        return reader.BaseStream.Position == reader.BaseStream.Length ? mesh : throw new InvalidDataException("It is longer than it says.");
    }

    public static void Write(BinaryWriter writer, Mesh mesh)
    {
        WriteLevel(writer, mesh);
        for (var simpler = mesh.Simpler; simpler.Exists(); simpler = simpler.Simpler)
        {
            writer.Write(true);
            WriteLevel(writer, simpler);
        }

        writer.Write(false);
    }

    private static Mesh Read(BinaryReader reader)
    {
        var (vertices, indices, weights, bones) = (reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32(), reader.ReadInt32());
        var mesh = new Mesh { BoneWeights = new BoneWeights[weights], BindPoses = new Matrix4x4[bones] };
        // The arrays need their final sizes before the reads below, which fill them in place and
        // throw if the file ends early.
        mesh.Resize(vertices, indices);
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.Vertices));
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.Indices));
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.BoneWeights.AsSpan()));
        reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(mesh.BindPoses.AsSpan()));
        for (var left = reader.ReadInt32(); left > 0; left--)
        {
            // The offsets have no count of their own; there must be one per vertex of this level.
            var shape = new BlendShape(reader.ReadString(), new Vector3[vertices], new Vector3[vertices]);
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(shape.PositionOffsets.AsSpan()));
            reader.BaseStream.ReadExactly(MemoryMarshal.AsBytes(shape.NormalOffsets.AsSpan()));
            mesh.BlendShapes.Add(shape);
        }

        // Bounds are not stored, so they are derived from the vertices read above.
        mesh.RecalculateBounds();
        return mesh;
    }

    private static void WriteLevel(BinaryWriter writer, Mesh mesh)
    {
        // The spans below are written without a length, so the reader depends on these counts
        // coming first.
        writer.Write(mesh.VertexCount);
        writer.Write(mesh.IndexCount);
        writer.Write(mesh.BoneWeights.Length);
        writer.Write(mesh.BindPoses.Length);
        writer.Write(MemoryMarshal.AsBytes(mesh.Vertices));
        writer.Write(MemoryMarshal.AsBytes(mesh.Indices));
        writer.Write(MemoryMarshal.AsBytes(mesh.BoneWeights.AsSpan()));
        writer.Write(MemoryMarshal.AsBytes(mesh.BindPoses.AsSpan()));
        writer.Write(mesh.BlendShapes.Count);
        foreach (var shape in mesh.BlendShapes)
        {
            writer.Write(shape.Name);
            writer.Write(MemoryMarshal.AsBytes(shape.PositionOffsets.AsSpan()));
            writer.Write(MemoryMarshal.AsBytes(shape.NormalOffsets.AsSpan()));
        }
    }
}
