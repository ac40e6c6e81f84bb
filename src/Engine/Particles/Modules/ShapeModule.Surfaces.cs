/*
 * Picks a start place on a mesh and looks up a texture's colour at a place. OnMesh gets its mesh
 * from SourceMesh, lets Along choose how far through the triangles to go, and blends the three
 * corners into a position and normal. TextureColorAt prefers the texture of SourceSprite to the
 * module's own, and maps the place's X and Y to a single pixel.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Particles;

public sealed partial class ShapeModule
{
    private Mesh? SourceMesh => ShapeType switch
    {
        ParticleShape.MeshRenderer => MeshRenderer.Exists() ? MeshRenderer.Mesh : null,
        ParticleShape.SkinnedMeshRenderer => SkinnedMeshRenderer.Exists() ? SkinnedMeshRenderer.Mesh : null,
        _ => Mesh,
    };

    private Sprite? SourceSprite => ShapeType switch
    {
        ParticleShape.Sprite => Sprite.Exists() ? Sprite : null,
        ParticleShape.SpriteRenderer => SpriteRenderer.Exists() ? SpriteRenderer.Sprite : null,
        _ => null,
    };

    private ShapePlace OnMesh(ref ParticleRandom random, float time, float batch)
    {
        var mesh = SourceMesh;
        // Without a whole triangle, particles start at the origin facing +Z, so callers still get
        // a usable direction.
        if (!mesh.Exists() || mesh.IndexCount < 3)
            return new ShapePlace(default, Vector3.UnitZ, Color.White);

        var part = UseMeshMaterialIndex && MeshMaterialIndex < mesh.SubMeshCount ? mesh.SubMeshes[MeshMaterialIndex] : new SubMesh(0, mesh.IndexCount);
        var place = Along(MeshSpawnMode, MeshSpawnSpeed, MeshSpawnSpread, ref random, time, batch);
        // The factor keeps a place of 1 inside the last triangle: with 36 indices, 0.99999 * 12
        // truncates to 11, so the first index is 33 and not 36.
        var triangle = part.FirstIndex + (int)(place * 0.99999f * (part.IndexCount / 3)) * 3;
        var a = mesh.Vertices[mesh.Indices[triangle]];
        var b = mesh.Vertices[mesh.Indices[triangle + 1]];
        var c = mesh.Vertices[mesh.Indices[triangle + 2]];
        // These are the shares of the way from a to b and from a to c. A sum above 1 lies beyond
        // the side b-c and is mirrored back: 0.75 and 0.5 become 0.25 and 0.5.
        var (towardsB, towardsC) = (random.Next(), random.Next());
        if (MeshShapeType == MeshShapePart.Vertex)
            (towardsB, towardsC) = (0, 0);
        else if (MeshShapeType == MeshShapePart.Edge)
            towardsC = 0;
        else if (towardsB + towardsC > 1)
            (towardsB, towardsC) = (1 - towardsB, 1 - towardsC);

        // The tiny vector avoids NaN from normalizing a zero sum, as when the mesh has empty
        // normals.
        var normal = Vector3.Normalize(a.Normal + (b.Normal - a.Normal) * towardsB + (c.Normal - a.Normal) * towardsC + new Vector3(1e-6f));
        var position = a.Position + (b.Position - a.Position) * towardsB + (c.Position - a.Position) * towardsC;
        return new ShapePlace(position + normal * NormalOffset, normal, UseMeshColors ? a.Color : Color.White);
    }

    /// <summary>The texture's colour at a place, projected from the front; places with too low a value give transparent particles.</summary>
    private Color TextureColorAt(Vector3 position)
    {
        var sprite = SourceSprite;
        var texture = sprite.Exists() ? sprite.Texture : Texture;
        if (!texture.Exists() || texture is not Texture2D { Format: TextureFormat.Rgba32, IsFinished: false } pixels)
            return Color.White;

        // The extent is the width that the texture covers, centred on the origin. With a radius of
        // 2 it is 4, so an X of 1 falls at 1 / 4 + 0.5 = 0.75 of the width.
        var extent = ShapeType is ParticleShape.Rectangle or ParticleShape.Sprite or ParticleShape.SpriteRenderer or ParticleShape.Box ? 1 : MathF.Max(Radius, 1e-5f) * 2;
        var area = sprite.Exists() ? sprite.Pixels : new Rect(Vector2.Zero, texture.Size);
        // The upper limit of 0.9999 keeps the far edge on the last pixel: in an area 256 wide, it
        // gives 255.97, hence 255.
        var place = area.Min + Vector2.Clamp(new Vector2(position.X, position.Y) / extent + new Vector2(0.5f), Vector2.Zero, new Vector2(0.9999f)) * area.Size;
        var (x, y) = ((int)place.X, (int)place.Y);
        Color color = pixels.GetPixel(x, y);
        var channel = TextureClipChannel switch
        {
            ShapeTextureChannel.Red => color.R,
            ShapeTextureChannel.Green => color.G,
            ShapeTextureChannel.Blue => color.B,
            _ => color.A,
        };
        // A value equal to the threshold still passes.
        if (channel < TextureClipThreshold)
            return Color.Clear;

        return (TextureColorAffectsParticles ? color : Color.White) with { A = TextureAlphaAffectsParticles ? color.A : 1 };
    }
}
