using System.Numerics;
using Engine.Particles;
using Engine.Rendering;

namespace Game.Match.Effects;

/// <summary>Stores a particle system of an effect template with all of its children, so that copies can be built from plain systems.</summary>
public class ParticleSystemTreeNode
{
    private readonly string _name;

    public ParticleSystemTreeNode(ParticleSystem system)
    {
        Model = new ParticleSystemModel(system);
        _name = system.SceneObject.Name;
        var transform = system.Transform;
        var (time, loop) = system.ComputePlaybackTime();
        var subEmitter = Model.SubEmitterModuleEnabled;
        if (transform.ChildCount > 0)
        {
            Children = new List<ParticleSystemTreeNode>(transform.ChildCount);
            foreach (var below in transform.Children)
            {
                var child = new ParticleSystemTreeNode(SystemOf(below));
                loop |= child.Loop;
                subEmitter |= child.Data.SubEmitter;
                time = MathF.Max(time, child.PlaybackTime);
                Children.Add(child);
            }
        }

        Data = new NodeData(transform.LocalScale, transform.LocalPosition, transform.LocalRotation, loop, subEmitter, time);
    }

    /// <summary>The particle systems below this system; null if there are none.</summary>
    public List<ParticleSystemTreeNode>? Children { get; }
    public NodeData Data { get; }
    public ParticleSystemModel Model { get; }
    public float PlaybackTime => Data.PlaybackTime;
    public bool Loop => Data.Loop;

    /// <summary>Builds a copy of this part of the effect. Adds its systems to the output, parents first, all inactive.</summary>
    public ParticleSystem GetHierarchy(
        float playbackSpeedFactor, Action<MaterialPropertyBlock>? mpbAction, Func<ParticleSystem> allocator, List<ParticleSystem> output)
    {
        var system = allocator();
        Model.PopulateParticleSystem(system, playbackSpeedFactor, mpbAction);
        output.Add(system);
        // Some parts are found by name, to hide them where they do not fit.
        system.SceneObject.Name = _name;
        system.Transform.SetLocalPose(Data.Position, Data.Rotation);
        system.Transform.LocalScale = Data.Scale;
        if (Children == null)
            return system;

        foreach (var child in Children)
            child.GetHierarchy(playbackSpeedFactor, mpbAction, allocator, output).Transform.SetParent(system.Transform, keepWorldPose: false);

        return system;
    }

    private static ParticleSystem SystemOf(Transform transform) =>
        transform.GetComponent<ParticleSystem>() is { } system
            ? system
            : throw new InvalidOperationException($"{transform.Name} stands in an effect but has no particle system.");

    /// <summary>Pose of a system, and values that include all of its children.</summary>
    public readonly record struct NodeData(Vector3 Scale, Vector3 Position, Quaternion Rotation, bool Loop, bool SubEmitter, float PlaybackTime);
}
