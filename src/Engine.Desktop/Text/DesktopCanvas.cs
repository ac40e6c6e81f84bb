using Engine.Rendering;
using Engine.Ui;

namespace Engine.Desktop;

/// <summary>Installs the font and picture renderers that a runtime's canvases need for display.</summary>
public static class DesktopCanvas
{
    /// <summary>The first font is for Chinese, the others are for Latin letters and digits.</summary>
    private static readonly string[] Fonts = ["zcool-kuaile-chinese-simplified-400-normal", "baloo-2-latin-600-normal", "baloo-2-latin-ext-600-normal"];

    /// <summary>A picture that nobody sees, in the simplest form that uses the whole renderer.</summary>
    private const string FirstPicture = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 8 8"><path d="M1 1 L7 7" stroke="#000000"/></svg>""";

    public static void Install(Runtime runtime)
    {
        using (runtime.Enter())
        {
            var assets = runtime.Get<AssetDatabase>().Main;
            var glyphs = new FontGlyphs([.. Fonts.Select(name => assets.Load<FontData>(name) ?? throw new FileNotFoundException($"The content lacks the font {name}."))]);
            runtime.Set<IGlyphs>(glyphs);
            runtime.Loop.On(FramePhase.Layout, glyphs.DrawWaiting, order: 200);
            var art = new VectorArt();

            // The first picture takes a tenth of a second longer than all others. When those of the menus are already on disk, it would be a new
            // one in the middle of a match.
            art.DrawAhead(FirstPicture, pixels: 8).Forget();
            runtime.Set<IVectorArt>(art);
            runtime.Set<IPictureDecoder>(new PictureDecoder());
            runtime.Get<RenderSystem>().Globals.SetTexture("_GlyphTex", glyphs.Atlas);
        }
    }
}
