using Engine.Rendering;
using Engine.Ui;

namespace Engine.Desktop;

/// <summary>Gives a runtime's canvases real letters and pictures.</summary>
public static class DesktopCanvas
{
    public static void Install(Runtime runtime)
    {
        using (runtime.Enter())
        {
            var glyphs = new FontGlyphs(Path.Combine(ContentFolder.Find(runtime.Options.ContentFolder), "fonts"));
            runtime.Set<IGlyphs>(glyphs);
            runtime.Set<IVectorArt>(new VectorArt());
            runtime.Get<RenderSystem>().Globals.SetTexture("_GlyphTex", glyphs.Atlas);
        }
    }
}
