using System.Numerics;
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

/// <summary>Base class of tests that open screens without a window, and tap and read them like a player. Only elements on top can be tapped.</summary>
/// <remarks>Elements are found by their id or their text. If there are several, the first one in reading order counts.</remarks>
public abstract class ScreenTest : RuntimeTest
{
    private const double Frame = 1 / 60.0;

    /// <summary>Seconds after which entry and exit animations are over.</summary>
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

        // Unlocks all buttons at home, without marking them as new.
        (PlayerPreferences.MatchesAtFirstHome, PlayerPreferences.NumberOfMatchesPlayed) = (0, 20);
        Logged.Clear();
    }

    /// <summary>The topmost screen; null before the first one.</summary>
    protected IViewController? Top => Runtime.Get<SceneWireframe>().GetActiveSceneViewController()?.GetTopMostViewController();

    /// <summary>The player's account. The screens' samples fill it, unless the test passes it to <see cref="Open"/>.</summary>
    protected PlayerAccount Account => Runtime.Find<MetagameCacheCollection>()?.Account ?? SampleScreens.LogIn();

    /// <summary>All visible texts, in the order of the template.</summary>
    protected IReadOnlyList<string> Texts => [.. Shown<Text>().Where(static text => text.Value.Length > 0).Select(static text => text.Value)];

    /// <summary>Opens a screen with its samples.</summary>
    /// <param name="given">Models and services that replace the samples of the same types, and further services.</param>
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
            // Mistakes in the template are in the log.
            Fail(problem.GetBaseException().Message);
            return null;
        }
    }

    /// <summary>Creates an element without a screen.</summary>
    protected T Make<T>() where T : Component => Runtime.Get<AssetDatabase>().Load<T>()!.SceneObject.Instantiate().GetComponent<T>()!;

    /// <summary>Taps an element, and waits until the animations are over.</summary>
    protected void Tap(string element)
    {
        var found = Find<RectTransform>(element);
        if (WhyNotTapped(found) is { } reason)
            Fail($"\"{element}\" cannot be tapped: {reason}.");

        _finger.Tap(found);
        Wait(SecondsToSettle);
    }

    /// <summary>Taps a button twice without waiting.</summary>
    protected void TapTwice(Button button)
    {
        var place = Finger.CenterOf(button);
        foreach (var phase in (ReadOnlySpan<TouchPhase>)[TouchPhase.Began, TouchPhase.Ended, TouchPhase.Began, TouchPhase.Ended])
            _finger.Touch(phase, place);
    }

    /// <summary>Taps the place of a button four times a second for two seconds, whatever appears there meanwhile.</summary>
    protected void TapOn(string button) => TapOn(Finger.CenterOf(Find<Button>(button)));

    protected void TapOn(Vector2 place)
    {
        for (var tap = 0; tap < 8; tap++)
        {
            _finger.Touch(TouchPhase.Began, place);
            _finger.Touch(TouchPhase.Ended, place);
            Wait(11 * Frame);
        }

        Wait(SecondsToSettle);
    }

    /// <summary>Whether a tap on the element has an effect: it is enabled, and nothing covers it.</summary>
    protected bool CanTap(string element) => WhyNotTapped(Find<RectTransform>(element)) == null;

    /// <summary>All buttons that can be tapped now.</summary>
    protected IReadOnlyList<Button> Buttons => [.. InReadingOrder(Shown<Button>()).Where(button => WhyNotTapped((RectTransform)button.Transform) == null)];

    /// <summary>Replaces the text of an input field.</summary>
    protected void Write(string field, string text)
    {
        Tap(field);
        Find<InputField>(field).Text = "";
        Runtime.Get<InputState>().TypeText(text);
        Wait(Frame);
    }

    /// <summary>Presses the back key.</summary>
    protected void GoBack()
    {
        Runtime.Get<InputState>().SetKey(Key.Escape, isDown: true);
        Wait(Frame);
        Runtime.Get<InputState>().SetKey(Key.Escape, isDown: false);
        Wait(SecondsToSettle);
    }

    /// <summary>Switches to another language. Tests begin in English.</summary>
    protected void Speak(string language)
    {
        var isLoaded = false;
        LocalizationManager.StartSetPreferredLanguage(language, () => isLoaded = true);
        Patience.Until(() => isLoaded, () => Frames(1));

        Frames(2);
    }

    /// <summary>Sends a push from the server to the client.</summary>
    protected void Hear<T>(Push<T> push, T message) where T : IMessage<T>, new()
    {
        Runtime.Get<SampleServer>().Tell(push, message);
        Wait(Frame);
    }

    /// <summary>Sets the server's answer to the requests of a route. Without one they stay pending.</summary>
    /// <param name="answer">Throws a <see cref="RequestException"/> to refuse.</param>
    protected void Answer(string route, Func<IMessage, IMessage> answer) => Runtime.Get<SampleServer>().Answer(route, answer);

    /// <summary>Sets an answer that arrives only when the task completes.</summary>
    protected void Answer(string route, Task<IMessage> answer) => Runtime.Get<SampleServer>().Answer(route, answer);

    /// <summary>Lets time pass on all of the game's clocks.</summary>
    protected void Wait(double seconds)
    {
        // Animations take some seconds at most, so that the rest of a longer time needs no frames.
        const double longest = 10;
        if (seconds > longest)
            _clock.Advance(seconds - longest);

        for (var left = Math.Min(seconds, longest); left > Frame / 2; left -= Frame)
        {
            _clock.Advance(Frame);
            Frames(1);
        }
    }

    /// <summary>Lets time pass on the server's clock and the device's, but not in the game, as if the device had slept.</summary>
    protected void Sleep(TimeSpan time) => _clock.Advance(time.TotalSeconds);

    /// <summary>Scrolls through a list and back, and returns how many bytes that allocates once all rows have been created.</summary>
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

    /// <summary>Asserts that this screen is on top, and returns it.</summary>
    protected T On<T>() where T : class, IViewController
    {
        if (Top is T screen)
            return screen;

        Fail($"The player is not on {typeof(T).Name}.");
        return null;
    }

    /// <summary>Waits for a screen whose scene is loaded from the disk.</summary>
    protected T WaitFor<T>() where T : class, IViewController
    {
        Comes(() => Top is T);
        Wait(SecondsToSettle);
        return On<T>();
    }

    /// <summary>Waits for something that depends on the disk or a server, for two minutes at most. Returns whether it has happened.</summary>
    /// <remarks>Time in the game passes no faster than for the disk and the server. Otherwise requests could time out before a busy machine has answered them.</remarks>
    protected bool Comes(Func<bool> isThere)
    {
        for (var left = 120.0; left > 0; left -= Frame)
        {
            Wait(Frame);
            if (isThere())
                return true;

            Thread.Sleep(TimeSpan.FromSeconds(Frame));
        }

        return false;
    }

    /// <summary>Asserts that all these texts are visible.</summary>
    protected void See(params ReadOnlySpan<string> texts)
    {
        foreach (var text in texts)
        {
            if (!Texts.Contains(text))
                Fail($"Nobody can read \"{text}\".");
        }
    }

    /// <summary>Whether an element is visible.</summary>
    protected bool Shows(string element) => TryFind<RectTransform>(element).Exists();

    /// <summary>Returns a component of a visible element, or of its nearest ancestor that has one.</summary>
    protected T Find<T>(string element) where T : Component
    {
        var found = TryFind<T>(element);
        if (found.Exists())
            return found;

        Fail($"There is no {typeof(T).Name} \"{element}\".");
        return null;
    }

    /// <summary>Returns the texts in each visible row of a list, such as "Bow 350".</summary>
    /// <param name="list">The id of the list. It is not needed if there is only one.</param>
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

    /// <summary>Returns all components of a type on the topmost screen, and on messages above it.</summary>
    private IEnumerable<T> Shown<T>() where T : Component
    {
        // The pages of tabs lie less than one step of camera depth beneath their screen.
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

    /// <summary>Sorts elements from top to bottom, and from left to right within a line.</summary>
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

        // The element that takes a control's taps may be a sibling of its label.
        var control = first.Transform.Parent is var around && around.Exists() && !around.GetComponent<Canvas>().Exists() ? around : first.Transform;
        if (!first.Transform.IsChildOf(element) && !element.IsChildOf(control))
            return $"\"{first.Name}\" lies over it";

        var handler = EventCalls.FindHandler<IPointerClickHandler>(first);
        return !handler.Exists() ? "nothing there listens"
            : handler.GetComponent<Selectable>() is { IsInteractable: false } ? "it is switched off"
            : null;
    }

    /// <summary>A time server that follows the test's clock.</summary>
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
