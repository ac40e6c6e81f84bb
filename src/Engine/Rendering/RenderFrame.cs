using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Rendering;

/// <summary>All data that a device needs to draw one frame; its buffers are reused for the next frame.</summary>
public sealed class RenderFrame
{
    private readonly List<RenderView> _pool = [];
    private readonly List<InstanceData> _instances = [];
    private readonly List<BoneMatrix> _bones = [];

    internal RenderFrame(RenderSystem system) => System = system;

    /// <summary>The renderers that at least one camera sees.</summary>
    internal List<Renderer> Seen { get; } = [];

    /// <summary>The light, quality settings and global values of the frame.</summary>
    public RenderSystem System { get; }

    /// <summary>The unique number of the frame; pictures that a camera renders between two frames have numbers of their own.</summary>
    public int Number { get; private set; }

    public int ViewCount { get; private set; }
    public ReadOnlySpan<RenderView> Views => CollectionsMarshal.AsSpan(_pool)[..ViewCount];
    public ReadOnlySpan<InstanceData> Instances => CollectionsMarshal.AsSpan(_instances);
    public ReadOnlySpan<BoneMatrix> Bones => CollectionsMarshal.AsSpan(_bones);

    internal void Begin()
    {
        // The last frame may have failed before its End.
        End();
        Number = System.NextFrameNumber();
    }

    /// <summary>Removes references to everything that was drawn, because the scene may be unloaded before the next frame.</summary>
    internal void End()
    {
        foreach (var view in Views)
            view.Clear();

        ViewCount = 0;
        Seen.Clear();
        _instances.Clear();
        _bones.Clear();
    }

    internal void AddView(Camera camera, bool isHidden = false)
    {
        if (ViewCount == _pool.Count)
            _pool.Add(new RenderView(this));

        camera.RaiseBeforeRender();
        _pool[ViewCount++].Build(System, camera, this, isHidden);
        camera.RaiseAfterRender();
    }

    internal void See(Renderer renderer)
    {
        if (renderer.LastSeenFrame == Number)
            return;

        renderer.LastSeenFrame = Number;
        Seen.Add(renderer);
    }

    internal void AddInstance(in InstanceData instance) => _instances.Add(instance);

    internal void AddInstances(ReadOnlySpan<InstanceData> instances) => _instances.AddRange(instances);

    internal int AddBones(ReadOnlySpan<Transform?> bones, ReadOnlySpan<Matrix4x4> bindPoses)
    {
        var first = _bones.Count;
        for (var i = 0; i < bindPoses.Length; i++)
        {
            var bone = i < bones.Length ? bones[i] : null;
            _bones.Add(new BoneMatrix(bone.Exists() ? bindPoses[i] * bone.LocalToWorld : bindPoses[i]));
        }

        return first;
    }
}
