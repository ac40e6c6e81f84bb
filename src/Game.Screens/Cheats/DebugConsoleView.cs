using Engine.Input;
using Engine.Ui;
using Game.Platform.Cheats;

namespace Game.Screens.Cheats;

/// <summary>
/// The debug console, in which developers and testers see and change values. The middle of the screen stays free to show the effect.
/// </summary>
[Widget(IsWhole = true)]
public sealed partial class DebugConsoleView : UiBehaviour
{
    [Dependency] private partial DebugConsole Console { get; }
    [Dependency] private partial DebugConsoleAccess Access { get; }
    [Dependency] private partial DebugOptions Options { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial InputState Input { get; }

    private const float SecondsBetweenLooks = 0.1f;
    private const float SecondsToJump = 0.15f;
    private const float RowHeight = 100;
    private const float SecondsToRead = 8;

    [Part] private InputField _search = null!;
    [Part] private List _entries = null!;

    /// <summary>Keys that were pressed since the last frame, each with whether the user was typing into the field of an entry.</summary>
    private readonly Queue<(Key Key, bool IsWriting)> _presses = [];

    /// <summary>The latest line of the log to show. Any thread may write it.</summary>
    private volatile string? _news;

    private IDisposable? _answers;
    private LogType _lowestNews = LogType.Warning;
    private DebugEntry? _chosen;
    private double _nextLook;
    private double _newsEnd;
    private bool _isNew;
    private string _searchBefore = "";

    public DebugConsoleView() => Pages = [new(this, DebugPages.Cheats), new(this, DebugPages.QA), new(this, DebugPages.China)];

    [Bind] public IReadOnlyList<PageChoice> Pages { get; }

    /// <summary>The search text. It applies to the entries of all pages.</summary>
    [Bind] public partial string Search { get; set; } = "";

    [Bind] public bool IsSearching => Wanted.Length > 0;

    [Bind] public partial string Category { get; set; } = "";

    /// <summary>The page and category of the shown entries.</summary>
    [Bind] public string Place => IsSearching ? "" : $"{Options.CurrentMenu}/{Category}";

    [Bind]
    public IReadOnlyList<CategoryChoice> Categories =>
        [.. Console.Entries.Select(static entry => entry.Category).Distinct(StringComparer.OrdinalIgnoreCase).Order(StringComparer.OrdinalIgnoreCase).Select(name => new CategoryChoice(this, name))];

    [Bind] public IReadOnlyList<DebugEntry> Entries => IsSearching ? [.. Find(Wanted)] : InOrder(Console.Entries.Where(IsInCategory));

    /// <summary>The categories with at least one entry that has an effect now.</summary>
    [Bind] public partial string[] HeardCategories { get; private set; } = [];

    /// <summary>The latest line of the log, such as the reason why an entry had no effect. Unless the tester wants more, only warnings and errors appear.</summary>
    [Bind] public partial string News { get; private set; } = "";

    /// <summary>The entry whose options are listed in place of all entries.</summary>
    [Bind] public partial ChoiceEntry? Picking { get; set; }

    /// <summary>The options that match the search text.</summary>
    [Bind]
    public IReadOnlyList<Pick> Picks => Picking is not { } choice ? []
        : [.. choice.Options.Select(option => new Pick(option, choice.Describe(option), option == choice.Value)).Where(pick => pick.Text.Contains(Search.Trim(), StringComparison.OrdinalIgnoreCase))];

    /// <summary>The search text for entries. While options are listed, the field searches those, and the earlier text is kept.</summary>
    private string Wanted => (Picking == null ? Search : _searchBefore).Trim();

    protected override void OnEnable()
    {
        Access.Begin();
        Input.KeyPressed += Hear;
        Runtime.Current.Log.Received += Hear;
        _answers = Console.Listen(this);
        KeepCategory();
        _isNew = true;
    }

    protected override void OnDisable()
    {
        Input.KeyPressed -= Hear;
        Runtime.Current.Log.Received -= Hear;
        _answers?.Dispose();
        _presses.Clear();
    }

    protected override void Update()
    {
        // Typing always goes into the search field, unless another field has the focus. On opening, the last search is selected to be overwritten.
        if (!Input.IsTouchUsed && !Events.IsTyping)
            _search.ActivateInputField(selectsAll: _isNew);

        _isNew = false;

        while (_presses.TryDequeue(out var press))
            Press(press.Key, press.IsWriting);

        // Selects the best match, so that enter presses it.
        if (IsSearching && Picking == null && !_entries.Items.Contains(_chosen) && FindMeant() is { } meant)
            Mark(meant);

        if (Interlocked.Exchange(ref _news, null) is { } news)
            (News, _newsEnd) = (news, Runtime.Current.Time.UnscaledNow + SecondsToRead);
        else if (News.Length > 0 && Runtime.Current.Time.UnscaledNow > _newsEnd)
            News = "";

        if (Runtime.Current.Time.UnscaledNow < _nextLook)
            return;

        _nextLook = Runtime.Current.Time.UnscaledNow + SecondsBetweenLooks;
        foreach (var entry in _entries.Items)
            ((DebugEntry)entry!).Refresh();

        string[] heard = [.. Console.Entries.Where(static entry => entry.FindListener()).Select(static entry => entry.Category).Distinct()];
        if (!heard.SequenceEqual(HeardCategories))
            HeardCategories = heard;
    }

    [Handler] private void Close() => Access.Close();
    [Handler] private void Open(ChoiceEntry choice) => (_searchBefore, Search, Picking) = (Search, "", choice);
    [Handler] private void EndPicking() => (Search, Picking) = (_searchBefore, null);

    [Handler]
    private void Choose(Pick pick)
    {
        Picking!.Value = pick.Option;
        EndPicking();
    }

    [Answers] private void LogFilterApply(ServerOptions options) => _lowestNews = options.FilterLogs;
    [Answers] private void LogFilterApply(QaOptions options) => _lowestNews = options.FilterLogs;

    private void Turn(string page)
    {
        Options.Choose(page);
        (Search, Picking) = ("", null);
        KeepCategory();
    }

    /// <summary>Keeps the category if the page has it. Otherwise selects the first category with an entry that has an effect now.</summary>
    private void KeepCategory()
    {
        if (!Console.Entries.Any(IsInCategory))
            Category = Console.Entries.Where(static entry => entry.FindListener()).Select(static entry => entry.Category).Order(StringComparer.OrdinalIgnoreCase).First();
    }

    private bool IsInCategory(DebugEntry entry) => entry.Category.Equals(Category, StringComparison.OrdinalIgnoreCase);

    private static DebugEntry[] InOrder(IEnumerable<DebugEntry> entries) => [.. entries.OrderBy(static entry => entry.Sort)];

    /// <summary>Finds entries whose name or category contains every word. Categories with an entry that has an effect now come first.</summary>
    private IEnumerable<DebugEntry> Find(string wanted)
    {
        var words = wanted.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var found = from page in Pages
                    from entry in Console.EntriesOf(page.Name)
                    where words.All(word => $"{entry.Name} {entry.Label} {entry.Category}".Contains(word, StringComparison.OrdinalIgnoreCase))
                    group entry by $"{page.Name} · {entry.Category}" into part
                    orderby part.Any(static entry => entry.IsHeard) descending
                    select part;
        return found.SelectMany(static part => InOrder(part).Prepend(new HeadingEntry(part.Key)));
    }

    /// <summary>Finds the best match. The shortest name wins: "local match" finds that entry rather than "Local Match Arena".</summary>
    private DebugEntry? FindMeant()
    {
        DebugEntry[] heard = [.. _entries.Items.OfType<DebugEntry>().Where(static entry => entry is not HeadingEntry && entry.IsHeard)];
        return heard.Where(entry => entry.Label.Contains(Wanted, StringComparison.OrdinalIgnoreCase)).MinBy(static entry => entry.Label.Length) ?? heard.FirstOrDefault();
    }

    private void Hear(LogEntry line)
    {
        if (line.Type >= _lowestNews)
            _news = line.Text;
    }

    private void Hear(KeyPress press)
    {
        // Ignores the repeats of a held enter key.
        if (!(press.Key == Key.Enter && (Input.IsTaken(Key.Enter) || Input.IsHeld(Key.Enter))))
            _presses.Enqueue((press.Key, Events.IsTyping && Events.Selected != _search.SceneObject));
    }

    private void Press(Key key, bool isWriting)
    {
        if (isWriting && key is (Key.Escape or Key.Enter))
            EndWriting(isMeant: key == Key.Enter);
        else if (key == Key.Escape)
            GoBack();
        else if (Picking is { } choice)
            Steer(choice, key);
        else if (!isWriting)
            Steer(key);
    }

    private void EndWriting(bool isMeant)
    {
        if (isMeant && Events.Selected.Exists() && Events.Selected.GetComponentInParent<DebugEntryView>()?.Entry is IWrittenEntry written)
            written.Confirm();

        Events.Select(null);
    }

    private void GoBack()
    {
        if (Picking != null)
            EndPicking();
        else if (IsSearching)
            Search = "";
        else
            Close();
    }

    private void Steer(ChoiceEntry choice, Key key)
    {
        if (key is Key.Up or Key.Left or Key.Down or Key.Right)
            choice.Step(key is Key.Up or Key.Left ? -1 : 1);
        else if (key == Key.Enter && Search.Length > 0 && Picks is [var first, ..])
            Choose(first);
        else if (key == Key.Enter)
            EndPicking();
    }

    private void Steer(Key key)
    {
        DebugEntry[] entries = [.. _entries.Items.Cast<DebugEntry>().Where(static entry => entry is not HeadingEntry)];
        if (entries.Length == 0)
            return;

        var place = Array.IndexOf(entries, _chosen);
        if (key is Key.Up or Key.Down)
            Mark(entries[Math.Clamp(place + (key == Key.Up ? -1 : 1), 0, entries.Length - 1)]);
        else if (key is Key.Enter or Key.Left or Key.Right && place < 0)
            Mark(entries[0]);
        else if (key is Key.Enter)
            Use(_chosen!);
        else if (key is Key.Left or Key.Right)
            Change(_chosen!, key == Key.Left ? -1 : 1);
    }

    private void Mark(DebugEntry entry)
    {
        if (_chosen is { } before)
            before.IsChosen = false;

        (_chosen, entry.IsChosen) = (entry, true);
        var (scroller, start) = (_entries.Scroller, _entries.FindPlace(entry));
        if (start < scroller.ScrollPosition || start > scroller.ScrollPosition + scroller.ScrollRect.Viewport.Size.Y - RowHeight)
            _entries.JumpTo(entry, SecondsToJump);
    }

    private void Use(DebugEntry entry)
    {
        if (entry is ActionEntry action)
            action.Press();
        else if (entry is ChoiceEntry { IsHeard: true } choice)
            Open(choice);
        else
            Change(entry, 1);
    }

    private static void Change(DebugEntry entry, int way)
    {
        if (entry is SwitchEntry toggle)
            toggle.Value = !toggle.Value;
        else if (entry is ChoiceEntry choice)
            choice.Step(way);
        else if (entry is NumberEntry number && way > 0)
            number.Increase();
        else if (entry is NumberEntry less)
            less.Decrease();
    }

    /// <summary>One of the pages. The entries of one page are listed at a time.</summary>
    public sealed record PageChoice(DebugConsoleView View, string Name)
    {
        public bool IsSelected
        {
            get => View.Options.CurrentMenu == Name;
            set
            {
                if (value)
                    View.Turn(Name);
            }
        }
    }

    public sealed record CategoryChoice(DebugConsoleView View, string Name)
    {
        public float Opacity => View.HeardCategories.Contains(Name, StringComparer.OrdinalIgnoreCase) ? 1 : 0.45f;

        public bool IsSelected
        {
            get => View.Category == Name && !View.IsSearching;
            set
            {
                if (value)
                    (View.Category, View.Search, View.Picking) = (Name, "", null);
            }
        }
    }

    public sealed record Pick(string Option, string Text, bool IsSelected);
}
