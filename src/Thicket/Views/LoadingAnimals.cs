using Engine.Rendering;
using Engine.Sculpting;
using Engine.Ui;
using SkiaSharp;

namespace Thicket.Views;

/// <summary>
/// Draws the animals of the loading screen. The very first start shows this picture, because no
/// models exist yet. <c>./play view LoadingAnimals --shot content/startup/loading_animals.svg</c>
/// </summary>
[View]
internal sealed partial class LoadingAnimals : Behaviour, IView, IPictured
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const int Width = 1640, Height = 606;
    private const int Quality = 90;

    /// <summary>The portraits with their sizes and positions in pixels, from back to front.</summary>
    private static readonly (string Animal, int Size, int Left, int Bottom)[] Animals =
        [("Frog", 400, 0, 40), ("Penguin", 400, 1240, 40), ("Fox", 460, 265, 44), ("Elephant", 460, 915, 0), ("Lion", 560, 540, 46)];

    public static bool Show(string name)
    {
        if (!name.Equals(nameof(LoadingAnimals), StringComparison.OrdinalIgnoreCase))
            return false;

        new SceneObject(nameof(LoadingAnimals)).AddComponent<LoadingAnimals>();
        return true;
    }

    public void Save(IRenderDevice device, string file)
    {
        using var bitmap = new SKBitmap(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using (var canvas = new SKCanvas(bitmap))
        {
            foreach (var (animal, size, left, bottom) in Animals)
            {
                using var portrait = Read(device, Assets.Load<Model>(animal)!.PictureOf(null, ModelView.Portrait, size).Texture!);
                // The rows of a texture begin at the bottom.
                canvas.SetMatrix(SKMatrix.CreateScaleTranslation(1, -1, left, Height - bottom));
                canvas.DrawBitmap(portrait, 0, 0, SKSamplingOptions.Default);
            }
        }

        using var picture = bitmap.Encode(SKEncodedImageFormat.Webp, Quality);
        File.WriteAllText(file, $"""
            <svg xmlns="http://www.w3.org/2000/svg" width="{Width}" height="{Height}">
              <image width="{Width}" height="{Height}" href="data:image/webp;base64,{Convert.ToBase64String(picture.AsSpan())}"/>
            </svg>

            """);
    }

    private static SKBitmap Read(IRenderDevice device, Texture texture)
    {
        var bitmap = new SKBitmap(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        PictureSheet.Read(device, texture).CopyTo(bitmap.GetPixelSpan());
        return bitmap;
    }
}
