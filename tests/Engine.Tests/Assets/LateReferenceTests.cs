/*
 * Checks that references held in partial fields are resolved when they are first read and not when
 * their owner loads. The tests write small content files, load a SampleShelf from them and then
 * read its properties, so the order of writing, loading and reading is what matters. A runtime
 * that skips presentation is the exception and resolves them while loading.
 */
namespace Engine.Tests.Assets;

public sealed class LateReferenceTests : ContentFolderFixture
{
    /// <summary>
    /// Speed is another name for a float field, and "x" is no number, so reading this asset fails.
    /// </summary>
    private const string Broken = "<SampleAsset speed=\"x\"/>";

    [Fact]
    public void What_an_asset_refers_to_loads_when_somebody_looks_at_it()
    {
        Write("Shelf.xml", """<SampleShelf first="@Book" all="@Book, @Box" slot.door="@Door"/>""");
        Write("Wide.xml", """<SampleShelf basedOn="@Shelf"/>""");
        foreach (var file in (string[])["Book.xml", "Box.xml", "Door.xml"])
            Write(file, Broken);

        var (shelf, wide) = (Assets.Load<SampleShelf>("Shelf")!, Assets.Load<SampleShelf>("Wide")!);
        var copy = shelf.Copy();
        // An empty log here shows that neither loading nor copying the shelves touched the broken
        // files.
        Assert.Empty(Logged);

        // The files were broken until now. If one of them had been read before, its error would stay.
        Write("Book.xml", "<SampleAsset title=\"a\"/>");
        Write("Box.xml", "<SampleAsset title=\"b\"/>");
        Write("Door.xml", "<Template><SampleDoor/></Template>");
        Assert.Equal(["a", "b"], shelf.All.Select(static asset => asset.Title));
        Assert.Same(shelf.All[0], shelf.First);
        Assert.Same(shelf.First, copy.First);
        // The derived shelf names no book itself and gets the very object that its base refers to.
        Assert.Same(shelf.First, wide.First);
        Assert.Same(shelf.Slot.Door, copy.Slot.Door);
        // Several shelves led to this book, yet OnLoad ran once.
        Assert.Equal((1, true), (shelf.First!.Loads, shelf.Slot.Door.Exists()));

        copy.First = null;
        Assert.Null(copy.First);
        Assert.Empty(Logged);
    }

    [Fact]
    public void A_mistake_in_it_is_found_by_whoever_looks_or_checks_everything()
    {
        Write("Shelf.xml", "<SampleShelf\n first=\"@Door\"\n all=\"@Nobody\"/>");
        Write("Door.xml", "<Template><SampleDoor/></Template>");
        var shelf = Assets.Load<SampleShelf>("Shelf")!;
        string[] problems = ["Shelf.xml(2): The asset \"Door\" is no SampleAsset.", "Shelf.xml(3): There is no asset \"Nobody\"."];
        Assert.Equal(problems, Assets.Main.Check().Select(static problem => problem.ToString()));
        Assert.Null(shelf.First);
        Assert.Empty(shelf.All.OfType<SampleAsset>());
        // Each problem is in the log just once, after both the check and the two looks.
        Assert.Equal(problems, Logged);
    }

    [Fact]
    public void A_match_server_loads_it_at_once()
    {
        Write("Shelf.xml", """<SampleShelf first="@Book"/>""");
        Write("Book.xml", Broken);
        using var server = new Runtime(new RuntimeOptions { ContentFolder = Folder, SkipsPresentation = true });
        using var scope = server.Enter();
        // The broken book is read together with the shelf, so the shelf itself fails to load.
        Assert.Null(Assets.Load<SampleShelf>("Shelf"));
    }
}
