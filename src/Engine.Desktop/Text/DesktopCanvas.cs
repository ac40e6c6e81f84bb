using Engine.Rendering;
using Engine.Ui;

namespace Engine.Desktop;

/// <summary>Gives a runtime's canvases real letters and pictures.</summary>
public static class DesktopCanvas
{
    private const string Font = "zcool-kuaile-chinese-simplified-400-normal";

    public static void Install(Runtime runtime)
    {
        using (runtime.Enter())
        {
            var font = runtime.Get<AssetDatabase>().Main.Load<FontData>(Font)
                ?? throw new FileNotFoundException($"The content lacks the font {Font}.");
            var glyphs = new FontGlyphs(font);
            runtime.Set<IGlyphs>(glyphs);
            runtime.Loop.On(FramePhase.Layout, glyphs.DrawWaiting, order: 200);
            runtime.Set<IVectorArt>(new VectorArt());
            runtime.Set<IPictureDecoder>(new PictureDecoder());
            runtime.Get<RenderSystem>().Globals.SetTexture("_GlyphTex", glyphs.Atlas);
        }
    }
}
