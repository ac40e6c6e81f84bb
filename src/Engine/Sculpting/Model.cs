using System.Numerics;
using Engine.Animation;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Sculpting;

/// <summary>A model: its mesh and, if it can move, its bones and the places where things hang.</summary>
[Presentation]
public sealed class Model : DataAsset, IMeshSource, IAssetCollection, ILargeAsset
{
    private readonly Dictionary<string, Sprite> _pictures = [];
    private readonly LargePart<Mesh> _mesh;
    private Material? _material;

    internal Model(Func<Mesh> makeMesh) => _mesh = new LargePart<Mesh>(makeMesh);

    /// <summary>Made when looked at, which a server never does.</summary>
    public Mesh Mesh => _mesh.Value;

    internal bool KeepsMesh => _mesh.IsKept;

    public IReadOnlyList<Bone> Bones { get; init; } = [];
    public IReadOnlyList<Socket> Sockets { get; init; } = [];
    public float Sway { get; init; }

    /// <summary>How a model moves that does not stand and walk like the others.</summary>
    public AnimatorController? Moves { get; init; }

    /// <summary>What it was sculpted from, for skins that change only a part of it.</summary>
    internal IReadOnlyList<ContentElement> Layers { get; init; } = [];
    internal byte[] Text { get; init; } = [];

    /// <summary>The material that all copies share, so that they are drawn together.</summary>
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

    /// <summary>Makes an object that shows the model.</summary>
    public SceneObject Create(SceneObject? parent = null)
    {
        var created = parent.Exists() ? Child(Name, parent) : new SceneObject(Name);
        AddTo(created);
        return created;
    }

    /// <summary>Shows the model on an object, also on a template; bones and sockets become objects below it, by their names.</summary>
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

    /// <summary>Gives a picture of the model, taken when something first shows it, or its mesh for particles.</summary>
    public EngineObject? FindPart(string name)
    {
        if (name == nameof(Mesh))
            return Mesh;

        if (!_pictures.TryGetValue(name, out var picture) && Enum.TryParse<ModelView>(name, out var view))
            _pictures.Add(name, picture = ModelPicture.Of(this, view));

        return picture;
    }

    /// <summary>A picture of the model in the pose with which a clip begins.</summary>
    /// <param name="pose">Without it, the model stands there and looks at somebody.</param>
    /// <param name="pixels">How large the picture is, where not as large as usual.</param>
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
