/*
 * Checks that a runtime with SkipsPresentation loads assets without what is only seen or heard.
 * Each test writes content files, enters such a runtime beside the fixture's own and loads a
 * SampleLook there. Sprites are left out because of their type, and other fields because of the
 * [Presentation] mark.
 */
using Engine.Ui;

namespace Engine.Tests.Assets;

public sealed class PresentationTests : ContentFolderFixture
{
    /// <summary>
    /// Only the title and the friend can be resolved. The missing names stand in fields that a
    /// runtime without presentation leaves out.
    /// </summary>
    private const string Content = """
        <SampleLook title="a" icon="@Missing" icons="@Missing, @Missing" door="@Missing" friend="@Friend"><stepLook friend="@Missing"/></SampleLook>
        """;

    [Fact]
    public void WhoShowsNothingDoesWithoutWhatIsOnlySeenOrHeard()
    {
        Write("Look.xml", Content);
        Write("Friend.xml", "<SampleAsset/>");
        // The ordinary runtime needs the missing assets, so the whole look fails to load.
        Assert.Null(Assets.Load<SampleLook>("Look"));

        using var blind = new Runtime(new RuntimeOptions { ContentFolder = Folder, SkipsPresentation = true });
        using var scope = blind.Enter();
        // Skipping must be silent, so a single log entry fails the test.
        blind.Log.Received += entry => Assert.Fail(entry.Text);
        var look = Assets.Load<SampleLook>("Look")!;
        Assert.Equal("a", look.Title);
        Assert.NotNull(look.Friend);
        Assert.Null(look.Icon);
        Assert.Null(look.Door);
        Assert.Null(look.StepLook);
    }

    [Fact]
    public async Task WhatWasReadAheadInVainIsNotKept()
    {
        Write("Look.xml", """<SampleLook door="@Door"/>""");
        Write("Door.xml", "<Template><SampleDoor width=\"4\"/></Template>");
        using var blind = new Runtime(new RuntimeOptions { ContentFolder = Folder, SkipsPresentation = true });
        using var scope = blind.Enter();
        var loading = Assets.Main.LoadAsync<SampleLook>("Look");
        // Loading goes on while frames run, so the test has to drive them until it is finished.
        Patience.Until(() => loading.IsCompleted, () => blind.Frame(0.01));

        Assert.Null((await loading)!.Door);

        // A file that was read ahead and kept would still say 4.
        Write("Door.xml", "<Template><SampleDoor width=\"55\"/></Template>");
        Assert.Equal(55, Assets.Load<SampleDoor>("Door")!.Width);
    }
}

internal sealed partial class SampleLook : DataAsset
{
    [Field] public string Title = "";
    [Field] public Sprite? Icon;
    [Field] public Sprite?[] Icons = [];
    [Field] public SampleAsset? Friend;
    /// <summary>
    /// A door is not presentation by its type, so without the mark it would be loaded like Friend.
    /// </summary>
    [Field, Presentation] public SampleDoor? Door;
    [Field, Presentation] public SampleStep? StepLook;
}
