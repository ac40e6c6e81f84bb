using Engine.Ui;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Metagame.Connection;
using Game.Metagame.Shop;
using Game.Platform.Dialogs;
using Game.Platform.Preferences;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Tests;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;
using Thicket.Content;

namespace Thicket.Tests;

/// <summary>Taps the buttons of every screen while something goes wrong. Then reads the screen, and tries to leave it.</summary>
/// <remarks>
/// Screens that also keep a player to whom nothing has happened are meant to, such as a question that needs an answer. What other devices and
/// players do meanwhile is the subject of <see cref="ImpatienceTests"/>.
/// </remarks>
public sealed partial class WayOutTests : ScreenTest
{
    /// <summary>The request by which the client loads its account after a refusal.</summary>
    private const string Reload = "metagame.accountHandler.getSections";

    private const double SecondsToAnswer = 0.5;

    /// <summary>Seconds until a screen has counted up what is new.</summary>
    private const double SecondsToArrive = 2;

    /// <summary>Seconds after which the player need not wait for a payment any longer.</summary>
    private const double SecondsToPay = 11;

    private const int MostButtons = 12, MostOfOneKind = 3, MostSteps = 8, MostQuestions = 3;

    /// <summary>Longer than any event, offer or season of the samples.</summary>
    private static readonly TimeSpan Absence = TimeSpan.FromDays(60);

    [Dependency] private static partial MetagameClientQueue Requests { get; }

    private readonly List<string> _problems = [], _ordered = [];
    private Scene? _stage;
    private int _requests, _lookups, _payments, _orders;

    public WayOutTests()
    {
        GameContent.IncludeTypes();
        SampleScreens.LogIn();
        Runtime.Set<IPayments>(new StandInPayments(
            order =>
            {
                _payments++;
                _ordered.Add(order.ProductId);
                return Task.FromResult($"late {++_orders}");
            },
            static _ => Task.CompletedTask));
    }

    /// <summary>What players do until their payment is confirmed.</summary>
    private enum Pastime
    {
        TapOn,
        ComeBack,
        Sleep,
        Play,
    }

    [Fact]
    public void Every_screen_can_be_left_and_is_true_whatever_happens()
    {
        foreach (var type in ImpatienceTests.Types.Values.OrderBy(static type => type.Name, StringComparer.Ordinal))
        {
            // Only these buttons matter when the server rests or a match begins.
            var asking = new HashSet<int>();
            Try(type, "the server refuses", Refuse, static _ => true, asking);
            Try(type, "its time is over", Refuse, static _ => true, sleep: Absence);
            if (asking.Count > 0)
                Try(type, "the server rests", Rest, asking.Contains);

            foreach (var index in asking)
            {
                CallToMatch(type, index, static _ => GameTask.Delay(SecondsToAnswer, Clock.Unscaled));
                CallToMatch(type, index, Refuse);
                Read(type, index, "the server refuses", Refuse);
                Read(type, index, "the server rests", Rest);
            }
        }

        Assert.True(_problems.Count == 0, string.Join('\n', _problems));
    }

    /// <summary>Finds all ways to a payment by itself, also those of players who lack gems for something else.</summary>
    [Fact]
    public void Nobody_pays_twice_or_for_nothing_however_late_a_payment_is_confirmed()
    {
        Answer("metagame.subscriptionHandler.getPlayerSubscription", static _ => new Subscription { ExpiresAt = 4_000_000_000 });
        var known = new HashSet<string>();
        foreach (var type in ImpatienceTests.Types.Values.OrderBy(static type => type.Name, StringComparer.Ordinal))
        {
            for (var (index, count) = (0, 1); index < count; index++)
            {
                var screen = OpenPenniless(type);
                count = ButtonsOf(screen).Length;
                var way = Order(screen, index);
                var isNew = _payments > 0 && known.Add(way[^1]);
                Close(type, "the player orders");
                foreach (var pastime in isNew ? Enum.GetValues<Pastime>() : [])
                    PayLate(type, index, pastime);
            }
        }

        Assert.NotEmpty(known);
        Assert.True(_problems.Count == 0, string.Join('\n', _problems));
    }

    private void PayLate(Type type, int index, Pastime pastime)
    {
        var trouble = $"a payment is late ({pastime})";
        var screen = OpenPenniless(type);
        var way = Order(screen, index);
        var top = Top;
        switch (pastime)
        {
            case Pastime.TapOn:
                for (var tap = 0; tap < 3; tap++)
                {
                    if (Buttons.FirstOrDefault(button => NameOf(button) == way[^1]) is var price && price.Exists())
                        TapTwice(price);

                    Doze(SecondsToPay / 2);
                }

                break;
            case Pastime.ComeBack:
                Doze(SecondsToPay);
                for (var step = 0; step < MostSteps && (Top == top || (Top != screen && !IsLeft(screen))); step++)
                    GoBack(step);

                if (Top == top)
                    _problems.Add($"{type.Name}, {trouble}: the player cannot leave {top?.GetType().Name}");

                if (Top == screen && Order(screen, index).Contains(way[^1]) && !top!.GetType().IsDefined(typeof(PageAttribute), inherit: true))
                    _problems.Add($"{type.Name}, {trouble}: {way[^1]} sells again what is on its way");

                break;
            case Pastime.Sleep:
                Sleep(Absence);
                Doze(1);
                break;
            case Pastime.Play:
                Runtime.Get<SceneWireframe>().PresentGameplay(new MatchmakingViewController());
                top = Top;
                Doze(1);
                break;
        }

        if (_ordered.Distinct().Count() < _ordered.Count)
            _problems.Add($"{type.Name}, {trouble}: the player pays twice");

        var before = Look();
        Settle(IShop.ReceiptValidated);
        Doze(SecondsToArrive);
        if (Look() == before)
            _problems.Add($"{type.Name}, {trouble}: the player gets nothing");

        if (pastime == Pastime.Play && Top != top)
            _problems.Add($"{type.Name}, {trouble}: {Top?.GetType().Name} covers the match");

        // Players who buy gems for an offer may find that it has ended meanwhile.
        if (pastime != Pastime.Sleep && Logged.Exists(static entry => entry.Text.Contains("PurchaseFailed", StringComparison.Ordinal)))
            _problems.Add($"{type.Name}, {trouble}: the player reads that it has failed");

        Close(type, trouble);
        Runtime.Get<PlayerPreferencesVolatile>().InGameplay = false;
    }

    private ViewController OpenPenniless(Type type)
    {
        var screen = Open(type, null);
        Account.Wallet.SpendGems(Account.Wallet.Gems);
        Account.Wallet.SpendGold(Account.Wallet.Gold);
        Doze(0.2);
        return screen;
    }

    /// <summary>Taps a button, and agrees to everything until a payment begins. Returns the names of all tapped buttons.</summary>
    private List<string> Order(ViewController screen, int index)
    {
        var (way, payments) = (new List<string>(), _payments);
        var next = ButtonsOf(screen).ElementAtOrDefault(index);
        while (next.Exists() && way.Count <= MostQuestions)
        {
            way.Add(NameOf(next));
            TapTwice(next);
            Doze(0.6);
            next = _payments > payments || Top == screen ? null : Buttons.OfType<PrimaryButton>().FirstOrDefault();
        }

        return way;
    }

    private string NameOf(Button button) => $"{Top?.GetType().Name}/{button.Name}";

    private string Look() => string.Join('\n', Account.Sections.Select(static section => section.Message));

    /// <summary>Sends the server's verdict on all payments.</summary>
    private void Settle(Push<DefaultAnswer> verdict)
    {
        for (; _payments > 0; _payments--)
            Hear(verdict, new DefaultAnswer { Code = $"late {_orders - _payments + 1}" });
    }

    /// <param name="isTapped">Whether to tap the button with this index.</param>
    /// <param name="asking">Gets the indices of the buttons that have led to requests.</param>
    private void Try(Type type, string trouble, Func<Route, Task> answer, Func<int, bool> isTapped, HashSet<int>? asking = null, TimeSpan sleep = default)
    {
        var screen = Open(type, answer, sleep);
        for (var index = 0; index < ButtonsOf(screen).Length; index++)
        {
            if (!isTapped(index))
                continue;

            _requests = 0;
            TapTwice(ButtonsOf(screen)[index]);
            for (var step = 0; step < MostSteps && Top != screen && !IsLeft(screen); step++)
                GoBack(step);

            if (_requests > 0)
                asking?.Add(index);

            if (!IsLeft(screen))
                continue;

            Close(type, trouble);
            screen = Open(type, answer, sleep);
        }

        Doze(_payments > 0 ? SecondsToPay : 2 * SecondsToAnswer);
        if (!IsLeft(screen) && screen.ViewSceneObject!.GetComponentsInChildren<WaitingView>().Any())
            _problems.Add($"{type.Name}, {trouble}: the player waits for nothing");

        var isLeft = Leave(screen);
        Close(type, trouble);
        if (isLeft)
            return;

        if (Leave(Open(type, null, sleep)))
            _problems.Add($"{type.Name}, {trouble}: the player cannot leave");

        Close(type, trouble);
    }

    /// <summary>Begins a match before the server has answered. Nothing may cover it afterwards.</summary>
    private void CallToMatch(Type type, int index, Func<Route, Task> answer)
    {
        const string trouble = "a match begins";
        var screen = Open(type, answer);
        if (index < ButtonsOf(screen).Length)
            TapTwice(ButtonsOf(screen)[index]);

        if (!IsLeft(screen))
        {
            var match = new MatchmakingViewController();
            Runtime.Get<SceneWireframe>().PresentGameplay(match);
            Doze(4 * SecondsToAnswer);
            if (Top != match)
                _problems.Add($"{type.Name}, {trouble}: {Top?.GetType().Name} covers it");
        }

        Close(type, trouble);
        Runtime.Get<PlayerPreferencesVolatile>().InGameplay = false;
    }

    /// <summary>Reads the screen before and after a request that has failed. Nothing new may stand there, as nothing has changed.</summary>
    private void Read(Type type, int index, string trouble, Func<Route, Task> answer)
    {
        var screen = Open(type, answer);
        Doze(SecondsToArrive);
        StoreAccount();
        var before = TextsOf(screen);
        _lookups = 0;
        if (index < ButtonsOf(screen).Length)
            TapTwice(ButtonsOf(screen)[index]);

        for (var step = 0; step < MostSteps && Top != screen && !IsLeft(screen); step++)
            GoBack(step);

        Doze(4 * SecondsToAnswer);

        // What a button explains is no claim.
        if (!IsLeft(screen))
            TooltipView.CloseExplanation(screen.ViewSceneObject!.Transform);

        // A screen that has asked for news got none here, and cannot know better.
        if (_lookups == 0 && TextsOf(screen).Except(before).ToArray() is { Length: > 0 } news)
            _problems.Add($"{type.Name}, {trouble}: the screen claims {string.Join(" | ", news)}");

        Close(type, trouble);
    }

    private static string[] TextsOf(ViewController screen) => IsLeft(screen) ? [] : [.. screen.ViewSceneObject!.GetComponentsInChildren<Text>().Select(static text => text.Value)];

    private ViewController Open(Type type, Func<Route, Task>? trouble, TimeSpan sleep = default)
    {
        _stage = Runtime.Scenes.Create(type.Name);
        Runtime.Scenes.SetActive(_stage);
        Logged.Clear();
        var screen = SampleScreens.Open(type);
        Sleep(sleep);
        Doze(0.6);

        // Requests that the sample server leaves unanswered would hold back all others.
        Requests.ClearAllRequests();
        StoreAccount();
        Runtime.Get<SampleServer>().Trouble = trouble;
        _payments = 0;
        _ordered.Clear();
        return screen;
    }

    /// <summary>Makes the present account the server's, which the client loads after a refusal.</summary>
    private void StoreAccount()
    {
        var stored = new AccountSections { Sections = { Account.Sections.ToDictionary(static section => section.Name, static section => section.Message.ToByteString()) } };
        Answer(Reload, _ => stored);
    }

    private void Close(Type type, string trouble)
    {
        // Buttons that begin a match find no program here that could host it.
        _problems.AddRange(
            from entry in Logged
            where entry.Type == LogType.Exception && !entry.Text.Contains(nameof(RequestException), StringComparison.Ordinal) && !entry.Text.Contains("Nobody provides", StringComparison.Ordinal)
            select $"{type.Name}, {trouble}: {entry}");
        Runtime.Get<SampleServer>().Trouble = null;
        Requests.ClearAllRequests();
        Settle(IShop.ReceiptInvalid);
        if (NativePopups.IsOpen)
            GoBack();

        var wireframe = Runtime.Get<SceneWireframe>();
        wireframe.Destroy();
        Frames(2);

        // A popup without menus below it leaves nothing when it closes. Screens that it opened then wait for the next root.
        wireframe.PresentRootViewController(new NavigationViewController());
        wireframe.Destroy();

        // Ceremonies load from the disk, and block all touches meanwhile.
        Comes(() => Runtime.Get<EventSystem>().Enabled);
        Runtime.Scenes.UnloadNow(_stage!);
    }

    private Button[] ButtonsOf(ViewController screen) => Top != screen ? [] :
    [
        .. Buttons.Where(button => button.Transform.IsChildOf(screen.ViewSceneObject!.Transform))
            .GroupBy(static button => button.Name).SelectMany(static kind => kind.Take(MostOfOneKind)).Take(MostButtons),
    ];

    private static bool IsLeft(ViewController screen) => screen.ViewSceneObject is not { ActiveInHierarchy: true };

    private bool Leave(ViewController screen)
    {
        for (var step = 0; step < MostSteps && !IsLeft(screen); step++)
            GoBack(Top == screen ? 0 : step);

        return IsLeft(screen);
    }

    /// <summary>Presses the back key or, at each second step, one of the buttons: some questions need an answer.</summary>
    private void GoBack(int step)
    {
        if (step % 2 == 1 && Buttons is { Count: > 0 } answers)
            TapTwice(answers[step / 2 % answers.Count]);
        else
            Runtime.Get<SceneWireframe>().OnBackPressed();

        Doze(0.6);
    }

    private async Task Refuse(Route route)
    {
        if (await IsReload(route))
            return;

        throw new RequestException(QuenzaCodes.PreconditionFailed);
    }

    private async Task Rest(Route route)
    {
        if (await IsReload(route))
            return;

        GiveUp().Forget();
        throw new OperationCanceledException("The server rests.", new RequestException(QuenzaCodes.Maintenance));
    }

    /// <summary>Takes the server's time, and returns whether the client reloads its account, which always succeeds.</summary>
    private async Task<bool> IsReload(Route route)
    {
        if (route.Name == Reload)
            return true;

        _requests++;
        _lookups += route.IsDeed ? 0 : 1;
        await GameTask.Delay(SecondsToAnswer, Clock.Unscaled);
        return false;
    }

    /// <summary>Cancels all requests that wait, as the client does when the server refuses all players, and ends like its next login.</summary>
    private static async Task GiveUp()
    {
        await GameTask.NextFrame();
        Requests.GiveUpUndone(QuenzaCodes.Maintenance);
        Requests.UndoCancelled();
    }

    /// <summary>Lets time pass in long frames, which are enough for screens that nobody looks at.</summary>
    private void Doze(double seconds)
    {
        for (var frames = (int)Math.Ceiling(seconds * 10); frames > 0; frames--)
        {
            // Some screens wait for assets that are created on other threads. On a busy machine, these would come later than the next tap.
            SpinWait.SpinUntil(() => !Runtime.Get<AssetDatabase>().IsMaking);
            Frames(1, 0.1);
        }
    }
}
