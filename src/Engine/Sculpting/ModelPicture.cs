using System.Numerics;
using System.Text;
using Engine.Animation;
using Engine.Rendering;
using Engine.Ui;

namespace Engine.Sculpting;

/// <summary>Renders a picture of a model at its first use.</summary>
/// <param name="pose">The clip whose first pose the model takes; null for the rest pose with the head turned to the viewer.</param>
internal sealed partial class ModelPicture(Model model, ModelView view, int pixels, AnimationClip? pose)
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial IRenderDevice? RenderDevice { get; }
    [Dependency] private static partial RenderSystem Rendering { get; }

    private const string Head = "Head";
    private const float FieldOfView = 12;
    private const float Margin = 1.1f;

    /// <summary>Height of the body below the head that a portrait shows, in model units.</summary>
    private const float ShoulderHeight = 0.34f;

    /// <summary>The share of the head's width that a picture of a face shows; wide ears and horns are cut off slightly.</summary>
    private const float WidthOfFace = 0.85f;

    /// <summary>The smallest height of a face's picture, in model units, for heads that consist of little more than eyes.</summary>
    private const float SmallestFace = 0.75f;

    /// <summary>Factor on the size of the view for poses, in which arms and ears may reach beyond the rest pose.</summary>
    private const float ReachOfPoses = 1.25f;

    /// <summary>For models that are no animals: the share of their depth that the tilted view shows below their front, and beside it.</summary>
    private const float DepthBelow = 0.2f;

    private const float DepthBeside = 0.15f;

    /// <summary>
    /// Widths of outlines as a share of the picture. They are thick, because the pictures are displayed small among icons with thick lines.
    /// </summary>
    private const float OutlineOfAnimal = 0.022f;

    private const float OutlineOfThing = 0.036f;

    private const float OutlineOfPoster = 0.011f;

    /// <summary>The place where pictures are rendered, far away from everything that other cameras might see.</summary>
    private static readonly Vector3 Studio = new(0, -4000, 0);

    private static object? Artist => RenderDevice is NullRenderDevice ? null : RenderDevice;

    /// <param name="size">Width and height in pixels; 0 for the view's usual size.</param>
    public static Sprite Of(Model model, ModelView view, AnimationClip? pose = null, int size = 0)
    {
        var pixels = size > 0 ? size : view switch { ModelView.Face => 224, ModelView.Portrait => 384, ModelView.Poster => 1024, _ => 512 };
        var picture = new ModelPicture(model, view, pixels, pose);

        // Pictures with a pose are not stored on disk, because the pose may change without the model.
        var name = pose.Exists() ? null : $"{model.Name}-{view}-{pixels}";
        return new Sprite(new Rect(0, 0, pixels, pixels), 2, new PictureSource(name, picture.Describe, static () => Artist, () => picture.Take(model.KeepsMesh), picture.MakeAhead))
        {
            Name = $"{model.Name} {view}",
        };
    }

    private byte[] Describe() => [.. model.Text, .. Encoding.UTF8.GetBytes($"{model.Name} {view} {(pose.Exists() ? pose.Name : "")} {pixels}")];

    private Task<Func<Sprite?>> MakeAhead()
    {
        var keepsMesh = model.KeepsMesh;
        return Assets.MakeAhead<Func<Sprite?>>(() =>
        {
            _ = model.Mesh;
            return () => Take(keepsMesh);
        });
    }

    /// <param name="keepsMesh">Whether the mesh is needed after the picture, because the model itself is displayed too.</param>
    private Sprite Take(bool keepsMesh)
    {
        var stage = new SceneObject(nameof(ModelPicture));
        stage.Transform.Position = Studio;
        var shown = model.Create(stage).Transform;
        shown.LocalRotation = Rotation.Yaw(154);
        var head = shown.FindDeep(Head);
        if (pose.Exists())
        {
            var player = shown.SceneObject.AddComponent<ClipPlayer>();
            player.Clip = pose;
            player.Pose();
        }
        else if (head.Exists())
        {
            // The body is turned by half, and the head is turned back and slightly tilted, so that it looks at the viewer.
            head.LocalRotation = Rotation.FromEuler(0, 12, 5);
        }

        var picture = new RenderTexture(pixels, pixels) { Name = model.Name, AntiAliasing = 4, Filter = TextureFilter.Trilinear };
        var camera = new SceneObject("Camera", stage).AddComponent<Camera>();
        camera.FieldOfView = FieldOfView;
        camera.TargetTexture = picture;
        camera.BackgroundColor = new Color(0, 0, 0, 0);
        camera.DrawsShadows = false;
        camera.Transform.Rotation = Rotation.FromEuler(8, 0, 0);
        var (middle, size) = Frame();
        if (pose.Exists() && view >= ModelView.Figure)
            size *= ReachOfPoses;

        var distance = size * Margin / 2 / MathF.Tan(FieldOfView / 2 * (MathF.PI / 180));
        camera.Transform.Position = shown.TransformPoint(middle) - camera.Transform.Forward * distance;
        var settings = Rendering.Settings;
        var outline = settings.OutlineWidth;
        (settings.OutlineWidth, settings.HasExactOutlines) = (size * (view == ModelView.Poster ? OutlineOfPoster : head.Exists() ? OutlineOfAnimal : OutlineOfThing), true);
        camera.Render();
        (settings.OutlineWidth, settings.HasExactOutlines) = (outline, false);
        picture.IsFinished = true;
        stage.DestroyNow();

        // Without this, a page of animals would keep all their meshes, although the pictures are finished.
        if (!keepsMesh)
            model.LetGo();

        return Sprite.Of(picture);
    }

    /// <summary>The centre of the picture and the size of the part that it shows, in model units.</summary>
    private (Vector3 Middle, float Size) Frame()
    {
        var all = model.Mesh.Bounds;
        var head = FindHead();
        if (head == default)
            return (all.Center, MathF.Max(all.Size.Y + all.Size.Z * DepthBelow, all.Size.X + all.Size.Z * DepthBeside));

        if (view >= ModelView.Figure)
            return (all.Center, MathF.Max(all.Size.Y, MathF.Max(all.Size.X, all.Size.Z)));

        if (view == ModelView.Face)
            return (head.Center, MathF.Max(MathF.Max(head.Size.X * WidthOfFace, head.Size.Y), SmallestFace));

        var size = MathF.Max(head.Size.X, head.Size.Y + ShoulderHeight);
        return (head.Center with { Y = head.Max.Y - size / 2 }, size);
    }

    private Bounds FindHead()
    {
        var isHead = new bool[model.Bones.Count];
        for (var i = 0; i < isHead.Length; i++)
        {
            var (name, parent) = (model.Bones[i].Name, model.Bones[i].Parent);
            isHead[i] = name == Head || (parent.Length > 0 && Enumerable.Range(0, i).Any(above => isHead[above] && model.Bones[above].Name == parent));
        }

        var bounds = default(Bounds);
        var mesh = model.Mesh;
        for (var i = 0; i < mesh.BoneWeights.Length; i++)
        {
            if (!isHead[mesh.BoneWeights[i].Bone0])
                continue;

            var place = mesh.Vertices[i].Position;
            bounds = bounds == default ? new Bounds(place, default) : bounds.Encapsulate(place);
        }

        return bounds;
    }
}
