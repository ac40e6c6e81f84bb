using System.Diagnostics.CodeAnalysis;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Account;
using Game.Account.Routes;
using Game.Metagame;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Platform.Texts;
using Game.Screens.Navigation;
using Game.Testing;
using Google.Protobuf;

namespace Game.Screens.Tests;

/// <summary>Opens screens without a window and uses them as a player does, who taps and reads what is on top.</summary>
/// <remarks>Elements are named by their id or by a text on them; of several, the one that is read first is meant.</remarks>
public abstract class ScreenTest : RuntimeTest
{
    private const double Frame = 1 / 60.0;

    /// <summary>Whatever moves in or out has done so by then.</summary>
    private const double SecondsToSettle = 0.6;

    private readonly ManualClock _clock;
    private readonly Finger _finger;

    protected ScreenTest()
        : this(new ManualClock(new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc)))
    {
    }

    private ScreenTest(ManualClock clock)
        : base(clock)
    {
        _clock = clock;
        _finger = new Finger(Runtime);
        Runtime.Set(new TimeSourcesData { Own = [new DeviceTime(clock)] });
        ContentTypes.Include(typeof(Screens).Assembly);
        Runtime.Get<Screen>().Resize(2202, 1125);
        LocalizationManager.Initialize();
        Speak("en");

        // All places at home are open, and none of them is new.
        (PlayerPreferences.MatchesAtFirstHome, PlayerPreferences.NumberOfMatchesPlayed) = (0, 20);
        Logged.Clear();
    }

    /// <summary>The screen that the player sees; none before the first.</summary>
    protected IViewController? Top => Runtime.Get<SceneWireframe>().GetActiveSceneViewController()?.GetTopMostViewController();

    /// <summary>What the player owns, on whom the screens' samples work unless the test gives this account to <see cref="Open"/>.</summary>
    protected PlayerAccount Account => Runtime.Find<MetagameCacheCollection>()?.Account ?? SampleScreens.LogIn();

    /// <summary>Every text that can be read, as the template has them one after the other.</summary>
    protected IReadOnlyList<string> Texts => [.. Shown<Text>().Where(static text => text.Value.Length > 0).Select(static text => text.Value)];

    /// <summary>Opens a screen with its samples.</summary>
    /// <param name="given">Models and services in place of the samples of these types, and further services.</param>
    protected T Open<T>(params object[] given) where T : ViewController, new()
    {
        ContentTypes.Include(typeof(T).Assembly);
        try
        {
            var screen = SampleScreens.Open<T>(given);
            Wait(SecondsToSettle);
            return screen;
        }
        catch (Exception problem) when (Logged.Count > 0)
        {
            // What is wrong with the template stands in the log.
            Fail(problem.GetBaseException().Message);
            return null;
        }
    }

    /// <summary>Makes an element on its own.</summary>
    protected T Make<T>() where T : Component => Runtime.Get<AssetDatabase>().Load<T>()!.SceneObject.Instantiate().GetComponent<T>()!;

    /// <summary>Taps an element where a finger would, and lets come what comes of it.</summary>
    protected void Tap(string element)
    {
        var found = Find<RectTransform>(element);
        if (WhyNotTapped(found) is { } reason)
            Fail($"\"{element}\" cannot be tapped: {reason}.");

        _finger.Tap(found);
        Wait(SecondsToSettle);
    }

    /// <summary>Taps the place of a button twice, and does not wait for what comes of it.</summary>
    protected void TapTwice(Button button)
    {
        var place = Finger.CenterOf(button);
        foreach (var phase in (ReadOnlySpan<TouchPhase>)[TouchPhase.Began, TouchPhase.Ended, TouchPhase.Began, TouchPhase.Ended])
            _finger.Touch(phase, place);
    }

    /// <summary>Whether a tap on the element does something: it is switched on, and nothing lies over it.</summary>
    protected bool CanTap(string element) => WhyNotTapped(Find<RectTransform>(element)) == null;

    /// <summary>Everything that can be pressed now.</summary>
    protected IReadOnlyList<Button> Buttons => [.. InReadingOrder(Shown<Button>()).Where(button => WhyNotTapped((RectTransform)button.Transform) == null)];

    /// <summary>Writes into a field in place of what is there.</summary>
    protected void Write(string field, string text)
    {
        Tap(field);
        Find<InputField>(field).Text = "";
        Runtime.Get<InputState>().TypeText(text);
        Wait(Frame);
    }

    /// <summary>Presses the key that leads back.</summary>
    protected void GoBack()
    {
        Runtime.Get<InputState>().SetKey(Key.Escape, isDown: true);
        Wait(Frame);
        Runtime.Get<InputState>().SetKey(Key.Escape, isDown: false);
        Wait(SecondsToSettle);
    }

    /// <summary>Switches to another language, which is English at first.</summary>
    protected void Speak(string language)
    {
        var isLoaded = false;
        LocalizationManager.StartSetPreferredLanguage(language, () => isLoaded = true);
        while (!isLoaded)
            Frames(1);

        Frames(2);
    }

    /// <summary>Lets the server say something unasked.</summary>
    protected void Hear<T>(Push<T> push, T message) where T : IMessage<T>, new()
    {
        Runtime.Get<SampleServer>().Tell(push, message);
        Wait(Frame);
    }

    /// <summary>Lets the server answer requests of a route, which go unanswered otherwise.</summary>
    /// <param name="answer">Throws a <see cref="RequestException"/> to refuse.</param>
    protected void Answer(string route, Func<IMessage, IMessage> answer) => Runtime.Get<SampleServer>().Answer(route, answer);

    /// <summary>Lets the server answer requests of a route only once the task is done.</summary>
    protected void Answer(string route, Task<IMessage> answer) => Runtime.Get<SampleServer>().Answer(route, answer);

    /// <summary>Lets time pass, on every clock that the game asks.</summary>
    protected void Wait(double seconds)
    {
        // Nothing moves for longer than some seconds; the rest can pass at once.
        const double longest = 10;
        if (seconds > longest)
            _clock.Advance(seconds - longest);

        for (var left = Math.Min(seconds, longest); left > Frame / 2; left -= Frame)
        {
            _clock.Advance(Frame);
            Frames(1);
        }
    }

    /// <summary>Scrolls through a list and back, and tells how many bytes of garbage that makes once its rows have been there.</summary>
    protected long CountGarbage(string list)
    {
        const int frames = 120;
        const int speed = 20;
        var scroller = Find<List>(list).Scroller;
        var (direction, garbage) = (scroller.ScrollPosition > frames * speed ? -speed : speed, 0L);
        for (var i = 0; i < 8 * frames; i++)
        {
            scroller.ScrollPosition += i / frames % 2 == 0 ? direction : -direction;
            var before = GC.GetAllocatedBytesForCurrentThread();
            Frames(1);
            garbage += i < 6 * frames ? 0 : GC.GetAllocatedBytesForCurrentThread() - before;
        }

        return garbage;
    }

    /// <summary>The player is on this screen now.</summary>
    protected T On<T>() where T : class, IViewController
    {
        if (Top is T screen)
            return screen;

        Fail($"The player is not on {typeof(T).Name}.");
        return null;
    }

    /// <summary>The player comes to this screen, whose scene is still being read from the disk.</summary>
    protected T WaitFor<T>() where T : class, IViewController
    {
        Comes(() => Top is T);
        Wait(SecondsToSettle);
        return On<T>();
    }

    /// <summary>Whether something happens soon that comes from the disk.</summary>
    protected bool Comes(Func<bool> isThere) => SpinWait.SpinUntil(
        () =>
        {
            Wait(Frame);
            return isThere();
        },
        TimeSpan.FromMinutes(2));

    /// <summary>The player can read all these texts.</summary>
    protected void See(params ReadOnlySpan<string> texts)
    {
        foreach (var text in texts)
        {
            if (!Texts.Contains(text))
                Fail($"Nobody can read \"{text}\".");
        }
    }

    /// <summary>Whether an element shows.</summary>
    protected bool Shows(string element) => TryFind<RectTransform>(element).Exists();

    /// <summary>A component of an element that shows, or the nearest around it.</summary>
    protected T Find<T>(string element) where T : Component
    {
        var found = TryFind<T>(element);
        if (found.Exists())
            return found;

        Fail($"There is no {typeof(T).Name} \"{element}\".");
        return null;
    }

    /// <summary>What can be read in each row of a list that is in sight: "Bow 350".</summary>
    /// <param name="list">The id of the list; not needed where there is one.</param>
    protected IReadOnlyList<string> Rows(string? list = null)
    {
        var lists = Shown<ItemsView>().Where(shown => list == null || shown.Name == list).ToArray();
        if (lists.Length != 1)
            Fail($"There are {lists.Length} lists{(list == null ? "" : $" \"{list}\"")}.");

        return [.. InReadingOrder(lists[0].GetComponentsInChildren<Bindings>().Where(row => row.Source is { } item && lists[0].Items.Contains(item)))
            .Select(static row => string.Join(' ', row.GetComponentsInChildren<Text>().Where(static text => text.Value.Length > 0).Select(static text => text.Value)))];
    }

    private T? TryFind<T>(string element) where T : Component
    {
        var named = Shown<RectTransform>().Where(shown => shown.Name == element);
        var labelled = Shown<Text>().Where(shown => shown.Value == element).Select(static shown => shown.RectTransform);
        return InReadingOrder(named).Concat(InReadingOrder(labelled)).Select(static shown => shown.GetComponentInParent<T>()).FirstOrDefault(static shown => shown.Exists());
    }

    /// <summary>Everything of a kind on the topmost screen and on what lies over that, such as messages.</summary>
    private IEnumerable<T> Shown<T>() where T : Component
    {
        // The pages of tabs lie less than one step beneath the screen that they belong to.
        var lowest = Top?.View() is var view && view.Exists() ? view.GetDepth() - 0.5f : float.MinValue;
        return from canvas in Runtime.Scenes.FindAll<Canvas>()
               where canvas.IsRoot && canvas.Mode != CanvasMode.World && canvas.Camera.Exists() && canvas.Camera.IsActiveAndEnabled && canvas.Camera.Depth >= lowest
               orderby canvas.Camera!.Depth
               from shown in canvas.GetComponentsInChildren<T>()
               where IsVisible(shown.Transform)
               select shown;
    }

    private static bool IsVisible(Transform element)
    {
        for (Transform? level = element; level.Exists(); level = level.Parent)
        {
            if (level.GetComponent<CanvasGroup>() is { Enabled: true, Alpha: < 0.05f })
                return false;
        }

        return true;
    }

    /// <summary>From top to bottom, and in a line from left to right.</summary>
    private static IEnumerable<T> InReadingOrder<T>(IEnumerable<T> elements) where T : Component =>
        from element in elements.ToArray()
        let place = Finger.CenterOf(element)
        orderby -MathF.Round(place.Y / 10), place.X
        select element;

    private string? WhyNotTapped(RectTransform element)
    {
        var hits = new List<PointerHit>();
        Runtime.Get<EventSystem>().FindAll(Finger.CenterOf(element), hits);
        if (!Runtime.Get<EventSystem>().Enabled)
            return "the screen does not listen yet";

        var first = hits.FirstOrDefault().SceneObject;
        if (!first.Exists())
            return "no finger reaches it";

        // What catches the taps of a control may stand beside its label.
        var control = first.Transform.Parent is var around && around.Exists() && !around.GetComponent<Canvas>().Exists() ? around : first.Transform;
        if (!first.Transform.IsChildOf(element) && !element.IsChildOf(control))
            return $"\"{first.Name}\" lies over it";

        var handler = EventCalls.FindHandler<IPointerClickHandler>(first);
        return !handler.Exists() ? "nothing there listens"
            : handler.GetComponent<Selectable>() is { IsInteractable: false } ? "it is switched off"
            : null;
    }

    /// <summary>A time server that goes by the test's clock.</summary>
    private sealed class DeviceTime(ManualClock clock) : ISafeDateTimeClock
    {
        public bool IsReady() => true;
        public void Sync()
        {
        }

        public DateTime GetServerTime() => clock.UtcNow;
    }

    [DoesNotReturn]
    private void Fail(string problem)
    {
        var names = Shown<RectTransform>().Select(static shown => shown.Name).Where(static name => name.Length > 0 && char.IsLower(name[0])).Distinct();
        var errors = Logged.Where(static entry => entry.Type >= LogType.Error).Select(static entry => $"\nlogged: {entry.Text}");
        var unanswered = Runtime.Get<SampleServer>().Unanswered;
        Assert.Fail(
            $"{problem}\nscreen: {Top?.GetType().Name ?? "none"}\ntexts: {string.Join(" | ", Texts)}\nids: {string.Join(", ", names)}"
            + $"{(unanswered.Count > 0 ? "\nnobody answers: " : "")}{string.Join(", ", unanswered)}{string.Concat(errors)}");
    }
}
