using System.Numerics;
using Engine.Animation;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Sculpting;

/// <summary>A model: its mesh and, if it can move, its bones, and sockets to which other objects are attached.</summary>
[Presentation]
public sealed class Model : DataAsset, IMeshSource, IAssetCollection, ILargeAsset
{
    private readonly Dictionary<string, Sprite> _pictures = [];
    private readonly LargePart<Mesh> _mesh;
    private Material? _material;

    internal Model(Func<Mesh> makeMesh) => _mesh = new LargePart<Mesh>(makeMesh);

    /// <summary>The mesh, made at its first use; a server never makes it.</summary>
    public Mesh Mesh => _mesh.Value;

    internal bool KeepsMesh => _mesh.IsKept;

    public IReadOnlyList<Bone> Bones { get; init; } = [];
    public IReadOnlyList<Socket> Sockets { get; init; } = [];
    public float Sway { get; init; }

    /// <summary>The animator controller of a model that does not use the common one.</summary>
    public AnimatorController? Moves { get; init; }

    /// <summary>The elements that describe the model. A skin starts from those of its base model and changes a part of them.</summary>
    internal IReadOnlyList<ContentElement> Layers { get; init; } = [];
    internal byte[] Text { get; init; } = [];
    internal Sculpture Sculpture { get; init; } = new();

    /// <summary>The material that all instances share, so that they are drawn together.</summary>
    public Material Material
    {
        get
        {
            if (!_material.Exists())
            {
                _material = new Material("Toon");
                _material.SetFloat("_Sway", Sway);
            }

            return _material;
        }
    }

    public void Prepare() => _mesh.Prepare();

    public void LetGo() => _mesh.LetGo();

    /// <summary>Creates an object that shows the model.</summary>
    public SceneObject Create(SceneObject? parent = null)
    {
        var created = parent.Exists() ? Child(Name, parent) : new SceneObject(Name);
        AddTo(created);
        return created;
    }

    /// <summary>Shows the model on an object or a template; bones and sockets become objects of the same names below it.</summary>
    public void AddTo(SceneObject target)
    {
        if (Bones.Count == 0)
        {
            var renderer = target.AddComponent<MeshRenderer>();
            renderer.Source = this;
            renderer.SharedMaterials = [Material];
            return;
        }

        var joints = new Dictionary<string, (Transform Transform, Vector3 Position)>();
        foreach (var bone in Bones)
        {
            var (above, place) = joints.GetValueOrDefault(bone.Parent, (target.Transform, Vector3.Zero));
            var joint = Child(bone.Name, above.SceneObject).Transform;
            joint.LocalPosition = bone.Position - place;
            joints.Add(bone.Name, (joint, bone.Position));
        }

        foreach (var socket in Sockets)
        {
            var (bone, place) = joints.GetValueOrDefault(socket.Bone, (target.Transform, Vector3.Zero));
            Child(socket.Name, bone.SceneObject).Transform.SetLocalPose(socket.Position - place, Rotation.FromEuler(socket.Turn));
        }

        var skin = target.AddComponent<SkinnedMeshRenderer>();
        skin.Source = this;
        skin.SharedMaterials = [Material];
        skin.Bones = [.. Bones.Select(bone => joints[bone.Name].Transform)];
    }

    /// <summary>Gives a picture of the model by the name of its view, rendered at its first use, or the mesh for particles.</summary>
    public EngineObject? FindPart(string name)
    {
        if (name == nameof(Mesh))
            return Mesh;

        if (!_pictures.TryGetValue(name, out var picture) && Enum.TryParse<ModelView>(name, out var view))
            _pictures.Add(name, picture = ModelPicture.Of(this, view));

        return picture;
    }

    /// <summary>A picture of the model in the first pose of a clip.</summary>
    /// <param name="pose">The clip; null for the rest pose with the head turned to the viewer.</param>
    /// <param name="pixels">Width and height of the picture; 0 for the view's usual size.</param>
    public Sprite PictureOf(AnimationClip? pose, ModelView view, int pixels = 0)
    {
        var name = $"{view} {(pose.Exists() ? pose.Name : "")} {pixels}";
        if (!_pictures.TryGetValue(name, out var picture))
            _pictures.Add(name, picture = ModelPicture.Of(this, view, pose, pixels));

        return picture;
    }

    private static SceneObject Child(string name, SceneObject parent) =>
        parent.IsTemplate ? SceneObject.CreateTemplate(name, parent) : new SceneObject(name, parent);
}
