/*
 * Tests the dialogs of NativePopups and the PanicSystem, which shows one on the strength of a
 * remote setting. The test class is itself the system browser: it records opened addresses and
 * decides through _hasBrowser whether opening succeeds. Remote settings arrive through a callback
 * captured in the constructor, which Send calls with JSON. Dialogs are looked up in the scenes and
 * operated through their buttons, with frames run after each step so that its effect can show.
 */
using Engine.Input;
using Engine.Ui;
using Game.Platform.Dialogs;
using Game.Platform.RemoteSettings;
using Game.Platform.Texts;
using Game.Testing;

namespace Game.Platform.Tests.Dialogs;

public sealed class PanicSystemTests : RuntimeTest, ISystemBrowser
{
    private readonly List<string> _opened = [];
    private bool _hasBrowser = true;
    private Action<bool, string> _answer = null!;

    public PanicSystemTests()
    {
        ContentTypes.Include(typeof(PanicSystem).Assembly);
        Runtime.Set<ISystemBrowser>(this);
        // Stores the callback of the latest request instead of fetching anything, so a test
        // decides when the settings arrive and what they contain.
        RemoteConfig.Initialize((_, _, _, _, answer, _) => _answer = answer);
        PanicSystem.Initialize();
        Frames(1);
    }

    [Fact]
    public void A_message_lies_over_the_running_game_until_it_is_answered()
    {
        Assert.Null(FindDialog());
        Send("https://example.com/update");
        Send("https://example.com/other");
        var texts = FindDialog()!.GetComponentsInChildren<Text>().Select(static text => text.Value);
        // The components come in no promised order, so they are sorted by their expected place. An
        // extra text would make the list longer and fail the comparison.
        Assert.Equal(["Hello", "Please update", "Go", "Later"], texts.OrderBy(static text => text switch { "Hello" => 0, "Please update" => 1, "Go" => 2, _ => 3 }));

        Press("Go");
        Assert.Equal(["https://example.com/update"], _opened);
        // Go opened the address but left the dialog up. After Later none remains, so the second
        // message sent meanwhile neither replaced the first nor waited behind it.
        Press("Later");
        Assert.Null(FindDialog());
        Assert.Single(_opened);
    }

    [Fact]
    public void The_back_key_closes_it_without_an_answer()
    {
        var answers = new List<NativeDialogResponse>();
        NativePopups.ShowDialog("?", "", "yes", "no", answers.Add);
        Runtime.Get<InputState>().SetKey(Key.Escape, true);
        Frames(2);
        // The back key has a response of its own and is not reported as a press of the no button.
        Assert.Equal([NativeDialogResponse.Back], answers);
        Assert.Null(FindDialog());
    }

    [Fact]
    public void Where_no_browser_opens_the_address_can_be_taken_along()
    {
        var clipboard = new Clipboard();
        Runtime.Set<IClipboard>(clipboard);
        LocalizationManager.Initialize();
        // The button is found by its English caption below, so the language has to be set before
        // the dialog appears.
        LocalizationManager.StartSetPreferredLanguage("en");
        _hasBrowser = false;
        NativePopups.ShowPage("https://example.com/terms");
        Frames(1);
        Assert.Contains(FindDialog()!.GetComponentsInChildren<Text>(), static text => text.Value.EndsWith("https://example.com/terms", StringComparison.Ordinal));
        Press("Copy");
        Assert.Equal("https://example.com/terms", clipboard.Text);
    }

    [Fact]
    public void An_answer_from_another_thread_arrives_on_the_main_one()
    {
        var handler = new SlowHandler();
        Runtime.Set<INativePopupHandler>(handler);
        var thread = 0;
        NativePopups.ShowMessage("", "", "ok", _ => thread = Environment.CurrentManagedThreadId);
        var other = new Thread(() => handler.Answer(0));
        other.Start();
        other.Join();
        // Join guarantees that the handler's call has returned. The 0 shows that the callback has
        // not run on the other thread; it waits for the next frame of the main one.
        Assert.Equal(0, thread);
        Frames(1);
        Assert.Equal(Environment.CurrentManagedThreadId, thread);
    }

    bool ISystemBrowser.Open(Uri address)
    {
        _opened.Add(address.AbsoluteUri);
        return _hasBrowser;
    }

    private void Send(string url)
    {
        // With three dollar signs, one or two braces in a row are plain JSON text and only three
        // enclose an inserted value.
        _answer(true, $$$"""{"VrelPanicMessage": {"Enabled": true, "Title": "Hello", "Message": "Please update", "RedirectToUrl": "{{{url}}}", "PositiveButton": "Go", "NegativeButton": "Later"}}""");
        RemoteConfig.ForceUpdate();
        Frames(1);
    }

    private SceneObject? FindDialog() => Runtime.Scenes.FindObject("NativePopupView");

    private void Press(string button)
    {
        // Single throws unless exactly one button carries the caption, so a missing or doubled
        // button fails the test here.
        FindDialog()!.GetComponentsInChildren<Button>().Single(found => found.GetComponentInChildren<Text>()!.Value == button).Click();
        Frames(2);
    }

    private sealed class Clipboard : IClipboard
    {
        public string Text { get; set; } = "";
    }

    /// <summary>
    /// Shows nothing and keeps the callback, so a test can answer later and from a thread of its
    /// choice.
    /// </summary>
    private sealed class SlowHandler : INativePopupHandler
    {
        public Action<int> Answer { get; private set; } = null!;

        public void ShowDialog(string title, string message, string yes, string no, Action<int> buttonCallback) => Answer = buttonCallback;
        public void ShowMessage(string title, string message, string ok, Action<int> buttonCallback) => Answer = buttonCallback;
    }
}
