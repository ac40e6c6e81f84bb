/*
 * Checks that the textures of vector pictures are drawn on demand, shared between equal pictures,
 * and given up when nothing shows them. The sprites stay referenced throughout, while their
 * textures are followed through weak references, so a garbage collection reveals whether the cache
 * or a canvas still holds one. LargeArt stands in for the real drawing and counts its calls, which
 * tells a kept texture from one drawn anew.
 */
using System.Runtime.CompilerServices;
using Engine.Rendering;
using Engine.Tests.Assets;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>Configurations refer to all pictures of the game, of which a player sees few at a time.</summary>
public sealed class DrawnPictureTests : ContentFolderFixture
{
    /// <summary>More pictures than the cache keeps after their last use.</summary>
    private const int Many = 40;

    private readonly LargeArt _art = new();
    private readonly Sprite[] _sprites;

    /// <summary>
    /// The id makes the content of the pictures differ, except for again.svg, which repeats
    /// picture0. The counting art is set before any sprite is loaded.
    /// </summary>
    public DrawnPictureTests()
    {
        for (var i = 0; i < Many; i++)
            Write($"picture{i}.svg", $"<svg id=\"{i}\"/>");

        Write("again.svg", """<svg id="0"/>""");
        Runtime.Current.Set<IVectorArt>(_art);
        _sprites = [.. Enumerable.Range(0, Many).Select(i => Assets.Load<Sprite>($"picture{i}")!)];
    }

    [Fact]
    public void What_nothing_shows_any_more_gives_way_to_others_and_comes_back()
    {
        var canvas = new SceneObject("Canvas").AddComponent<Canvas>();
        Show(canvas, 0);
        Runtime.Current.Frame(0.1);
        // Picture 0 is on the canvas and picture 1 is not; the 38 others that follow push out what
        // nothing shows.
        var (shown, gone) = (Trace(0), Trace(1));
        for (var i = 2; i < Many; i++)
            Trace(i);

        GC.Collect();
        Assert.Equal((true, false, Many), (shown.IsAlive, gone.IsAlive, _art.Drawn));
        // The picture used last and the one on the canvas are still there, so the count stays at
        // 40; picture 1 has to be drawn again and makes it 41.
        Assert.True(Trace(Many - 1).IsAlive && Trace(0).IsAlive);
        Assert.Equal(Many, _art.Drawn);
        Assert.True(Trace(1).IsAlive);
        Assert.Equal(Many + 1, _art.Drawn);

        // A page that the player has left stays in memory, but its pictures need not.
        canvas.SceneObject.SetActive(false);
        // Using the others once more pushes out picture 0 too, now that its canvas is inactive.
        for (var i = 2; i < Many; i++)
            Trace(i);

        GC.Collect();
        Assert.False(shown.IsAlive);
        canvas.SceneObject.SetActive(true);
        Runtime.Current.Frame(0.1);
        // The image finds its picture again by itself after its texture was collected.
        Assert.Equal(1, canvas.BatchCount);
    }

    [Fact]
    public void What_looks_the_same_is_drawn_once() => Assert.Same(_sprites[0].Texture, Assets.Load<Sprite>("again")!.Texture);

    [Fact]
    public void What_was_drawn_ahead_is_not_drawn_again()
    {
        // Preparing and reading share one drawing, whichever comes first, so four requests count
        // as one.
        Assert.True(_sprites[0].Prepare().IsCompleted);
        _ = _sprites[0].Texture;
        Assert.True(_sprites[0].Prepare().IsCompleted);
        _ = _sprites[0].Texture;
        Assert.Equal(1, _art.Drawn);
    }

    private void Show(Canvas canvas, int picture) => RectTransform.Create("Image", canvas.Transform).AddComponent<Image>().Sprite = _sprites[picture];

    /// <summary>
    /// Must not be inlined: the texture could otherwise stay referenced from the test's own stack
    /// frame and survive the collection.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private WeakReference Trace(int picture) => new(_sprites[picture].Texture);

    /// <summary>Creates textures of a million pixels each, which are never filled.</summary>
    private sealed class LargeArt : IVectorArt
    {
        public int Drawn { get; private set; }

        /// <summary>
        /// Returns a new texture on each call, so two sprites with the same texture prove that it
        /// was drawn once.
        /// </summary>
        public Sprite Draw(string svg, int pixels)
        {
            Drawn++;
            return Sprite.Of(new Texture2D(1024, 1024, TextureFormat.Single8));
        }

        public void DrawTogether(Action action) => action();
    }
}
