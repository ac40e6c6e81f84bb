/*
 * Builds a scene in which each animal stands in a long row and is filmed by two cameras, one for a
 * portrait and one at the scale of a match. Show reads the variant from the name, lays the ground,
 * and adds a cell for each model it finds. AddCell places the model and its cell in the grid, and
 * Film connects a camera to a picture of that cell.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using Game.Match.Animals;

namespace Thicket.Views;

/// <summary>Shows all animals and creatures side by side, large and in the size of a match, to check whether players can tell them apart.</summary>
/// <remarks>
/// "Animals" shows them at rest, "Animals.Run" running, and so on for every clip. "Animals.1" shows their second skins, "Animals.2" the
/// third ones, "Animals.Face" their portraits.
/// </remarks>
[View]
internal sealed partial class AnimalSheet : IView
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial LayerNames LayerNames { get; }
    [Dependency] private static partial Screen Screen { get; }

    private const string SheetName = "Animals";
    /// <summary>
    /// Serves both as the space between animals and as the distance of the cameras. Film derives
    /// the field of view from it, so a change keeps the size of the animals but alters the
    /// perspective.
    /// </summary>
    private const float Distance = 14;

    /// <summary>The size of a world unit on the screen during a match, in pixels.</summary>
    private const float PixelsInMatch = 44;

    public static bool Show(string name)
    {
        // "Animals.Run" becomes "Animals" and "Run". Without a dot, or with one at the very start,
        // the whole name is the sheet.
        var (sheet, detail) = name.IndexOf('.') is > 0 and var dot ? (name[..dot], name[(dot + 1)..]) : (name, "");
        if (!sheet.Equals(SheetName, StringComparison.OrdinalIgnoreCase))
            return false;

        var (skin, picture, clip) = ("", "", (AnimationClip?)null);
        // Numbers must be tested first, because Enum.TryParse accepts them too and would take "1"
        // for a portrait. What is neither a number nor a portrait has to be a clip; if there is
        // none, the method declines before it has created anything.
        if (int.TryParse(detail, out _))
            skin = detail;
        else if (Enum.TryParse<ModelView>(detail, out _))
            picture = detail;
        else if (detail.Length > 0 && !(clip = Assets.Load<AnimationClip>(detail)).Exists())
            return false;

        var grid = Assets.Load<SceneObject>("AnimalSheet")!.Instantiate().Transform.Find("Animals")!.SceneObject;
        // The portrait cameras leave out this layer by its name, so both names must stay the same.
        var ground = new SceneObject("Ground") { Layer = LayerNames.Find("Ground") }.AddComponent<MeshRenderer>();
        ground.Mesh = MeshShapes.Ground(900, 40);
        ground.SharedMaterials = [new Material("Ground")];

        var names = Enum.GetValues<CharacterEnum>().Where(static animal => animal > CharacterEnum.None).Select(static animal => animal.ToString());
        // The first animal stands at -364, as the distance is added before use. 53 animals would
        // reach to 364, with the middle one at 0.
        var place = -27 * Distance;
        foreach (var animal in names.Concat(Enum.GetNames<NpcEnum>()))
        {
            // Skips animals without a model, or without this skin. The place has not moved on yet,
            // so no gap remains.
            if (Assets.Load<Model>(animal + skin) is not { } model)
                continue;

            var cell = AddCell(grid, model, clip.Exists() ? ClipParade.Repeat(model, clip) : AnimalMoves.Of(model), new Vector3(place += Distance, 0, 0));
            // Replaces the camera's picture with the finished portrait. A missing portrait would
            // throw here.
            if (picture.Length > 0)
                cell.Transform.Find("Portrait")!.GetComponent<RawImage>()!.Texture = Assets.Load<Sprite>($"{animal}/{picture}")!.Texture;
        }

        return true;
    }

    private static SceneObject AddCell(SceneObject grid, Model model, AnimatorController moves, Vector3 place)
    {
        var animal = model.Create();
        animal.Transform.SetPose(place, Rotation.Yaw(160));
        animal.AddComponent<Animator>().Controller = moves;

        var cell = Assets.Load<SceneObject>("AnimalCell")!.Instantiate(grid);
        cell.Transform.Find("Label")!.GetComponent<Text>()!.Value = model.Name;
        var portrait = Film(cell, "Portrait", place + new Vector3(0, 0.95f, 0), pitch: 14, height: 2.1f);
        // Without the ground and with a transparent background, only the animal itself is visible
        // in the portrait.
        portrait.CullingMask = ~LayerMask.Of("Ground");
        portrait.BackgroundColor = new Color(0, 0, 0, 0);
        portrait.DrawsShadows = false;
        Film(cell, "Match", place + new Vector3(0, 0.7f, 0), pitch: 50, height: 0);
        return cell;
    }

    /// <param name="height">The visible height in world units. 0 for the scale of a match.</param>
    private static Camera Film(SceneObject cell, string picture, Vector3 middle, float pitch, float height)
    {
        var image = cell.Transform.Find(picture)!.GetComponent<RawImage>()!;
        // Converts the size to screen pixels, so that the texture is neither enlarged nor reduced.
        // The scale of a match depends on this.
        var size = image.RectTransform.Size * ScreenScale.Of(Screen);
        var camera = new SceneObject(picture).AddComponent<Camera>();
        camera.TargetTexture = new RenderTexture((int)size.X, (int)size.Y);
        camera.Depth = -1;
        // The angle whose view is exactly as high as wanted at this distance. A height of 2.1 at
        // 14 gives about 8.6 degrees. For the scale of a match, a picture of 220 pixels covers 220
        // / 44 = 5 units.
        camera.FieldOfView = 2 * MathF.Atan((height > 0 ? height : size.Y / PixelsInMatch) / 2 / Distance) * (180 / MathF.PI);
        camera.Transform.Rotation = Rotation.FromEuler(pitch, 0, 0);
        // Needs the rotation set above, because it steps back from the middle along the direction
        // of view.
        camera.Transform.Position = middle - camera.Transform.Forward * Distance;
        image.Texture = camera.TargetTexture;
        return camera;
    }
}
