using System.Reflection;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Navigation;
using Game.Screens.Tests;
using Game.Screens.Widgets;
using Finger = Game.Screens.Tests.Finger;

namespace Thicket.Tests;

/// <summary>Players tap without waiting, others are faster than they are, and the server needs three seconds for each answer.</summary>
public sealed class ImpatienceTests : SlowServerTest
{
    private const int MostSteps = 30, MostOfOneKind = 5;

    private readonly HashSet<string> _places = [];
    private readonly Dictionary<string, int> _known = [];

    public static TheoryData<string> Screens => [.. Types.Keys.Order(StringComparer.Ordinal)];

    internal static Dictionary<string, Type> Types { get; } = typeof(SampleScreens).Assembly.GetTypes()
        .Where(static type => type.IsDefined(typeof(ScreenAttribute)) && type.IsAssignableTo(typeof(ViewController)))
        .ToDictionary(static type => type.Name);

    [Theory]
    [MemberData(nameof(Screens))]
    public void Nobody_is_thrown_out_or_pays_twice(string screen)
    {
        var opened = SampleScreens.Open(Types[screen]);
        Server.Begin(Account);
        Explore();

        // The player opens the screen again while the server still works on the first requests.
        if (Again(opened) is { } again)
        {
            SampleScreens.Show(again);
            Explore();
        }

        // Reward ceremonies load from the disk, and may send requests long after the taps.
        Comes(() => !Server.IsWaiting && !Server.Compare(Account).Any());
        string[] problems = [.. Server.Faults, .. Server.Compare(Account)];
        Assert.True(problems.Length == 0, string.Join('\n', problems));
    }

    private static ViewController? Again(ViewController screen)
    {
        var again = (ViewController)Activator.CreateInstance(screen.GetType())!;
        if (again is not IAbout about)
            return again;

        object? model = null;
        for (Type? level = screen.GetType(); model == null && level != null; level = level.BaseType)
            model = level.GetProperties(BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).FirstOrDefault(property => property.PropertyType == about.ModelType)?.GetValue(screen);

        if (model == null)
            return null;

        about.Take(model);
        return again;
    }

    /// <summary>Taps all buttons twice, also on the screens that they open, and goes back when none is left.</summary>
    private void Explore()
    {
        Wait(0.6);
        _places.Clear();
        _known.Clear();
        for (var step = 0; step < MostSteps && Top is { } screen; step++)
        {
            var next = Buttons.OrderBy(Rank).FirstOrDefault(button => IsNew($"{screen.GetType().Name}/{button.Name}", PlaceOf(button.Transform)));
            if (next.Exists())
            {
                Server.Rival = (Rival)(step % 2);
                TapTwice(next);
                Wait(step % 3 == 0 ? 2.5 : 0.4);
                continue;
            }

            GoBack();
            if (Top == screen)
                return;
        }
    }

    /// <summary>Of many buttons of the same kind, only some are tapped.</summary>
    private bool IsNew(string kind, string place)
    {
        if (_known.GetValueOrDefault(kind) >= MostOfOneKind || !_places.Add(kind + place))
            return false;

        _known[kind] = _known.GetValueOrDefault(kind) + 1;
        return true;
    }

    /// <summary>The order of the taps: first buttons that buy or claim something, last those at the top, which lead away.</summary>
    private int Rank(Button button) => button is PrimaryButton ? 0 : Finger.CenterOf(button).Y < Runtime.Get<Screen>().Height * 0.8f ? 1 : 2;

    private static string PlaceOf(Transform element) => element.Parent is var around && around.Exists() ? $"{PlaceOf(around)}/{element.SiblingIndex}" : "";
}
