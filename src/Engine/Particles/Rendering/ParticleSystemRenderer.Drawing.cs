/*
 * Turns the live particles of one system into instanced draws, once for each draw list that asks.
 * Draw refreshes the system, adds trails and lights, and then sorts the particles and passes them
 * to DrawPictures or DrawMeshes. These steps share scratch arrays: Sort must fill _order before
 * either method reads it, and each batch overwrites _instances from the start. Both methods pack
 * their particles with InstanceOf and hand the batch to the list through Add.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Particles;

public sealed partial class ParticleSystemRenderer
{
    private readonly RibbonMesh _ribbons = new();
    /// <summary>
    /// The length of this array also stands for _keys and _order, so all three must grow together.
    /// </summary>
    private InstanceData[] _instances = [];
    private float[] _keys = [];
    private int[] _order = [];
    /// <summary>
    /// A separate block, so that the sheet's texture is not written into the renderer's own
    /// PropertyBlock.
    /// </summary>
    private MaterialPropertyBlock? _pictureBlock;

    protected internal override void Draw(DrawList list)
    {
        var system = System;
        if (!system.Exists() || (list.IsShadowMap && RenderMode != ParticleRenderMode.Mesh))
            return;

        system.Refresh();
        var space = new ParticleSpace(system.Transform, system.Main);
        // Trails and lights come before the checks below, so they are drawn even when RenderMode
        // is None.
        if (system.Trails.Enabled && !list.IsShadowMap)
            DrawTrails(list, system, space);
        if (system.Lights.Enabled && !list.IsShadowMap)
            DrawLights(list, system, space);

        var count = system.Particles.Count;
        if (count == 0 || RenderMode == ParticleRenderMode.None || !SharedMaterial.Exists())
            return;

        if (count > _instances.Length)
        {
            // Old contents are dropped because every draw refills the arrays. Growth at least
            // doubles: 150 particles after a length of 100 give 200.
            _instances = new InstanceData[Math.Max(count, _instances.Length * 2)];
            _order = new int[_instances.Length];
            _keys = new float[_instances.Length];
        }

        Sort(system.Particles, space, list);
        if (RenderMode == ParticleRenderMode.Mesh)
            DrawMeshes(list, system, space);
        else
            DrawPictures(list, system, space);
    }

    private void DrawPictures(DrawList list, ParticleSystem system, in ParticleSpace space)
    {
        var (particles, sheet) = (system.Particles, system.TextureSheetAnimation);
        var view = new ParticleView(this, list, space);
        for (var n = 0; n < particles.Count; n++)
        {
            // n is the place in the drawing order, i the particle's index in the buffer.
            var i = _order[n];
            _instances[n] = InstanceOf(particles, i, view.Place(particles, i), sheet.Enabled ? sheet.AreaOf((int)particles.Frames[i]) : new Vector4(0, 0, 1, 1));
        }

        Add(list, World.Quad, particles.Count, BlockFor(sheet.Texture));
    }

    private void DrawMeshes(DrawList list, ParticleSystem system, in ParticleSpace space)
    {
        var particles = system.Particles;
        for (var m = 0; m < Meshes.Count; m++)
        {
            var mesh = Meshes[m];
            if (!mesh.Exists())
                continue;

            var count = 0;
            for (var n = 0; n < particles.Count; n++)
            {
                var i = _order[n];
                // With several meshes, the particle's random number picks one: 0.5 with three
                // meshes gives 1, the second. The number depends on the seed, so the choice stays
                // the same in each frame.
                if (Meshes.Count > 1 && (int)(particles.Draw(i, Roll.Mesh) * Meshes.Count) != m)
                    continue;

                var turn = Rotation.FromEuler(particles.Rotations[i]);
                // The particle's own rotation applies first, then that of the object or of the
                // movement. A particle that hardly moves has no direction to look in and keeps its
                // own rotation.
                if (Alignment is ParticleAlignment.Local)
                    turn = Transform.Rotation * turn;
                else if (Alignment is ParticleAlignment.Velocity && particles.Speed(i) > 1e-4f)
                    turn = Rotation.Look(Vector3.TransformNormal(particles.Velocities[i] + particles.Drifts[i], space.ToWorld), Vector3.UnitY) * turn;

                var matrix = Matrix4x4.CreateScale(particles.Sizes[i] * space.Scale) * Matrix4x4.CreateFromQuaternion(turn);
                // The pivot passes through scale and rotation, which makes it a multiple of the
                // particle's size.
                matrix.Translation = Vector3.Transform(particles.Positions[i], space.ToWorld) + Vector3.TransformNormal(Pivot, matrix);
                _instances[count++] = InstanceOf(particles, i, matrix, new Vector4(0, 0, 1, 1));
            }

            Add(list, mesh, count, PropertyBlock);
        }
    }

    /// <summary>The renderer's properties with the texture that contains the sprites.</summary>
    private MaterialPropertyBlock? BlockFor(Texture? texture)
    {
        if (!texture.Exists())
            return PropertyBlock;

        if (!_pictureBlock.Exists())
            _pictureBlock = new MaterialPropertyBlock();

        // Copied on each call, so that changes to the renderer's properties show up. The texture
        // is set last and thereby replaces a copied one.
        var own = PropertyBlock;
        if (own.Exists())
            _pictureBlock.CopyPropertiesFrom(own);
        else
            _pictureBlock.Clear();

        _pictureBlock.SetTexture(ShaderProperty.MainTexture, texture);
        return _pictureBlock;
    }

    private void Add(DrawList list, Mesh mesh, int count, MaterialPropertyBlock? block)
    {
        // The sort key is the squared distance after the fudge, and 0 if the fudge makes it
        // negative: distance 5 with fudge -2 gives 9.
        var distance = Vector3.Distance(Bounds.Center, list.ViewPosition) + SortingFudge;
        if (count > 0)
            list.AddInstances(this, mesh, 0, SharedMaterial!, _instances.AsSpan(0, count), block, MathF.Max(0, distance) * distance);
    }

    /// <summary>Packs the particle's part of the texture and its random number into instance fields that other renderers do not use.</summary>
    private InstanceData InstanceOf(ParticleBuffer particles, int i, in Matrix4x4 matrix, Vector4 area)
    {
        var color = particles.Colors[i];
        var made = new InstanceData(matrix, new Vector4(color.R, color.G, color.B, color.A), 1, ReceivesShadows);
        // Two values of 12 bits share one float: (0.5, 0.25) becomes 2048 + 1024 * 4096. The
        // largest result, 16777215, is still exact in a float, so more bits would lose precision.
        var corner = MathF.Round(area.X * 4095) + MathF.Round(area.Y * 4095) * 4096;
        var size = MathF.Round(area.Z * 4095) + MathF.Round(area.W * 4095) * 4096;
        made.Options = new Vector4(-1 - corner, 1, made.Options.Z + particles.Draw(i, Roll.Look) * 0.49f, size);
        return made;
    }

    private void DrawTrails(DrawList list, ParticleSystem system, in ParticleSpace space)
    {
        var material = TrailMaterial.Exists() ? TrailMaterial : SharedMaterial;
        if (!material.Exists())
            return;

        // Only trails of single particles can already be in world space. Ribbons join particle
        // positions, which are in simulation space and need the matrix.
        _ribbons.Begin(list.ViewPosition, system.HasWorldTrails && system.Trails.Mode == ParticleTrailMode.PerParticle ? Matrix4x4.Identity : space.ToWorld);
        if (system.Trails.Mode == ParticleTrailMode.Ribbon)
            _ribbons.Join(system.Particles, system.Trails, Vector3.Transform(Vector3.Zero, space.FromEmitter));
        else
            _ribbons.Follow(system);

        _ribbons.End();
        list.Add(this, _ribbons.Mesh, 0, material, Matrix4x4.Identity, PropertyBlock);
    }

    /// <summary>
    /// Fills _order with buffer indices, first drawn first. The buffer holds the oldest particle
    /// first, so the plain order leaves the youngest in front.
    /// </summary>
    private void Sort(ParticleBuffer particles, in ParticleSpace space, DrawList list)
    {
        var count = particles.Count;
        var forward = list.Camera.Transform.Forward;
        for (var i = 0; i < count; i++)
        {
            // Particles that are drawn later are in front.
            _order[i] = SortMode == ParticleSortMode.OldestInFront ? count - 1 - i : i;
            if (SortMode is ParticleSortMode.Distance or ParticleSortMode.Depth)
            {
                var arm = Vector3.Transform(particles.Positions[i], space.ToWorld) - list.ViewPosition;
                // Negated, so that the ascending sort puts the farthest first: distances 2 and 5
                // give -4 and -25.
                _keys[i] = SortMode == ParticleSortMode.Distance ? -arm.LengthSquared() : -Vector3.Dot(arm, forward);
            }
        }

        // Reorders _order along with the keys. The range is needed because the arrays can be
        // longer than the count.
        if (SortMode is ParticleSortMode.Distance or ParticleSortMode.Depth)
            Array.Sort(_keys, _order, 0, count);
    }

    protected override void OnDestroy()
    {
        // This renderer owns the ribbon mesh, so it ends with the renderer.
        _ribbons.Mesh.DestroyNow();
        base.OnDestroy();
    }
}
