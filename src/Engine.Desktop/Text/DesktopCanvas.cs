using Engine.Rendering;
using Engine.Ui;

namespace Engine.Desktop;

/// <summary>Installs the font and picture renderers that a runtime's canvases need for display.</summary>
public static class DesktopCanvas
{
    /// <summary>The first font is for Chinese, the others are for Latin letters and digits.</summary>
    private static readonly string[] Fonts = ["zcool-kuaile-chinese-simplified-400-normal", "baloo-2-latin-600-normal", "baloo-2-latin-ext-600-normal"];

    public static void Install(Runtime runtime)
    {
        using (runtime.Enter())
        {
            var assets = runtime.Get<AssetDatabase>().Main;
            var glyphs = new FontGlyphs([.. Fonts.Select(name => assets.Load<FontData>(name) ?? throw new FileNotFoundException($"The content lacks the font {name}."))]);
            runtime.Set<IGlyphs>(glyphs);
            runtime.Loop.On(FramePhase.Layout, glyphs.DrawWaiting, order: 200);
            runtime.Set<IVectorArt>(new VectorArt());
            runtime.Set<IPictureDecoder>(new PictureDecoder());
            runtime.Get<RenderSystem>().Globals.SetTexture("_GlyphTex", glyphs.Atlas);
        }
    }
}
