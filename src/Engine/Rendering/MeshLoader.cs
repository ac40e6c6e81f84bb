namespace Engine.Rendering;

/// <summary>
/// Loads simple flat meshes for marks on the ground: a square of one unit, or a sector of a disc or ring with a radius of one unit.
/// </summary>
[ContentLoader("Mesh")]
internal sealed class MeshLoader : IElementLoader
{
    private enum Shape
    {
        Square,
        Sector,
    }

    public EngineObject Load(ContentElement element, ContentReader reader)
    {
        var mesh = reader.Read(element, "shape", Shape.Square) == Shape.Square
            ? MeshShapes.Ground(1, 1)
            : MeshShapes.Sector(reader.Read(element, "angle", 360f), reader.Read(element, "inner", 0f), Math.Max(1, reader.Read(element, "steps", 48)));
        mesh.Name = reader.AssetName;
        return mesh;
    }
}
