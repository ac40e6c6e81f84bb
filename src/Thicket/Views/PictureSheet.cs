using Engine.Desktop;
using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;

namespace Thicket.Views;

/// <summary>Shows a single picture, "coin", or that of a model, "Lion/Poster". Files get a transparent background, for use in pages.</summary>
[View(IsFallback = true)]
internal sealed partial class PictureSheet : UiBehaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const int BytesPerPixel = 4;

    [Part] private Image _picture = null!;

    public static bool Show(string name)
    {
        var picture = name.Split('/') is [var model, var view] ? Assets.Load<Model>(model)?.FindPart(view) as Sprite : Assets.Load<Sprite>(name);
        if (!picture.Exists())
            return false;

        Assets.Load<SceneObject>(nameof(PictureSheet))!.Instantiate().GetComponent<PictureSheet>()!._picture.Sprite = picture;
        return true;
    }

    /// <summary>Returns the pixels of a texture, from the lowest row up.</summary>
    public static byte[] Read(IRenderDevice device, Texture texture) => texture is RenderTexture film ? device.ReadPixels(film) : ((Texture2D)texture).Pixels.ToArray();

    public void Save(IRenderDevice device, string file)
    {
        var (texture, part) = (_picture.Sprite!.Texture!, _picture.Sprite.Pixels);
        var (pixels, width, height) = (Read(device, texture), (int)part.Width, (int)part.Height);
        var rows = Enumerable.Range((int)part.Y, height).SelectMany(y => pixels.AsSpan((y * texture.Width + (int)part.X) * BytesPerPixel, width * BytesPerPixel).ToArray());
        Screenshot.Save([.. rows], width, height, file, isTransparent: true);
    }
}
