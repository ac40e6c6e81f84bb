/*
 * Walks through the menu tutorials by using whatever element the guide highlights, until the
 * tutorial is no longer triggered. Begin prepares the server's answers and the account and creates
 * the occasion, so it comes first. In each step GoToGuide waits for the highlight, and Touch or
 * Suffer then uses the element or disturbs the guide. Both record the used elements in _way, which
 * ComeAgain replays after an interruption and GoToGuide empties when it has to turn back.
 * AssertLearnt finally checks that the guide is gone and that the reminder is switched off for
 * good.
 */
using System.Numerics;
using Engine.Input;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Platform.Preferences;
using Game.Screens.Characters;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.Startup;
using Game.Screens.Tutorials;
using Game.Screens.Upgrades;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Tutorials;

/// <summary>Follows each tutorial of the menus to its end, with interruptions at every step.</summary>
public sealed class MenuTutorialTests : ScreenTest
{
    private const string Fox = "cat";

    /// <summary>The elements that the player has touched since the tutorial last started from its beginning.</summary>
    private readonly List<Func<RectTransform?>> _way = [];

    /// <summary>
    /// One test goes through these ways in turn by casting step % 3, so the values have to run from
    /// 0 to 2. Another member would need a new divisor there and a branch in Touch.
    /// </summary>
    public enum Hand
    {
        Finger,
        Mouse,
        Key,
    }

    /// <summary>
    /// Suffer carries these out. The first three disturb the guide, while SecondTap uses the
    /// highlighted element with a double tap and so moves the tutorial on.
    /// </summary>
    public enum Trouble
    {
        Popup,
        LostConnection,
        Restart,
        SecondTap,
    }

    /// <summary>
    /// Takes the values of the enum except for three, so a new tutorial type joins these tests by
    /// itself and then needs samples in TutorialSamples.
    /// </summary>
    public static TheoryData<ConditionalTutorialType> Tutorials =>
        [.. Enum.GetValues<ConditionalTutorialType>().Except([ConditionalTutorialType.ChestsSlotsFull, ConditionalTutorialType.NewCharUpgradeSystem, ConditionalTutorialType.None])];

    /// <summary>
    /// Looked up at each use, because the simulated restart removes this service. A stored
    /// reference would still point to the old one.
    /// </summary>
    private IMenuHints Hints => Runtime.Get<IMenuHints>();
    private PlayerPreferencesVolatile Session => Runtime.Get<PlayerPreferencesVolatile>();
    /// <summary>
    /// Both parts are needed: the guide has to be leading, and the element that it highlights must
    /// still exist.
    /// </summary>
    private bool IsLed => Runtime.Get<Overlayer>().IsLeading && Lifted.Exists();

    /// <summary>The element that the guide highlights.</summary>
    private RectTransform? Lifted => Runtime.Scenes.FindAll<Likeness>().Where(static shown => shown.SceneObject.Name == "lifted").Select(static shown => shown.Source).FirstOrDefault(static source => source.Exists());

    [Theory]
    [MemberData(nameof(Tutorials))]
    public void Every_tutorial_leads_to_what_it_teaches(ConditionalTutorialType type)
    {
        Begin(type);
        // The number of steps differs between tutorials, so the loop runs until the tutorial
        // itself is over. GoToGuide fails at step 12, which keeps a tutorial without an end from
        // running forever.
        for (var step = 0; Hints.IsTriggered(type); step++)
        {
            GoToGuide(type, step);
            var element = Lifted!;
            // While the guide leads, only the highlighted element may answer, along with buttons
            // inside it or around it.
            Assert.DoesNotContain(Buttons, button => !button.Transform.IsChildOf(element) && !element.IsChildOf(button.Transform));
            var screen = Top;
            // The back key must do nothing here: the guide stays and so does the screen.
            GoBack();
            Assert.True(IsLed && Top == screen, $"{type}, step {step}: the back key answers.");
            // Step 0 uses the finger, step 1 the mouse, step 2 the key, and step 3 the finger
            // again.
            Touch((Hand)(step % 3));
            WaitForChest(type);
        }

        AssertLearnt(type);
    }

    [Theory]
    [MemberData(nameof(Tutorials))]
    public void Whatever_comes_between_leaves_the_player_free_and_the_next_visit_goes_on(ConditionalTutorialType type)
    {
        Begin(type);
        for (var step = 0; Hints.IsTriggered(type); step++)
        {
            GoToGuide(type, step);
            foreach (var trouble in (ReadOnlySpan<Trouble>)[Trouble.Popup, Trouble.LostConnection])
            {
                // The name is noted before the trouble, because the highlight is gone afterwards.
                // The next visit has to reach an element of the same name.
                var element = Lifted!.SceneObject.Name;
                Suffer(trouble);
                Wait(1.5);
                Assert.False(IsLed, $"{trouble} at step {step}: the guide is still there.");
                // More than one button answers again, so the player is not left with a locked
                // screen.
                Assert.True(Buttons.Count > 1, $"{trouble} at step {step}: nothing answers.");
                ComeAgain(type);
                GoToGuide(type, step);
                Assert.Equal(element, Lifted!.SceneObject.Name);
            }

            // Replaces the normal touch in this test. The two quick taps have to move the tutorial
            // on by one step without breaking it.
            Suffer(Trouble.SecondTap);
            WaitForChest(type);
        }

        AssertLearnt(type);
    }

    [Theory]
    [MemberData(nameof(Tutorials))]
    public void A_restart_ends_a_tutorial_until_there_is_an_occasion_for_it(ConditionalTutorialType type)
    {
        Begin(type);
        for (var step = 0; Hints.IsTriggered(type); step++)
        {
            GoToGuide(type, step);
            Suffer(Trouble.Restart);
            Wait(1);
            Assert.False(IsLed);
            // Nothing may be left over from the session before, so the guide keeps away until the
            // occasion is created again in the next line.
            Assert.Equal(ConditionalTutorialType.None, Session.ReminderType);
            Assert.True(Buttons.Count > 1);
            TutorialSamples.Trigger(type);

            // Once the first reward is claimed, the tutorial is not triggered again.
            if (type == ConditionalTutorialType.PresentTrophyRoad && !Hints.IsTriggered(type))
                return;

            // The default is 1 as well, so this holds when nothing has been stored: an interrupted
            // tutorial does not count as learnt.
            Assert.Equal(1, PlayerPreferences.GetInt($"CanShowReminder_{type}", 1));

            GoToGuide(type, step);
            Touch(Hand.Finger);
            WaitForChest(type);
        }

        AssertLearnt(type);
    }

    [Theory]
    [MemberData(nameof(Tutorials))]
    public void Whoever_wants_something_else_just_taps_it(ConditionalTutorialType type)
    {
        Begin(type);
        GoToGuide(type, step: 0);
        Wait(1);
        // Picks a control that the guide does not highlight: the battle button on the main menu,
        // the back button on other screens.
        new Finger(Runtime).Tap(Find<RectTransform>(Top is MainMenuController ? "battle" : "back"));
        Wait(1);
        // Such a tap ends the tutorial and its reminder at once, and the lion says goodbye to show
        // that he has understood.
        Assert.False(IsLed || Hints.IsTriggered(type));
        Assert.Equal(ConditionalTutorialType.None, Session.ReminderType);
        See("All right, another time!");
    }

    [Fact]
    public void A_popup_that_is_faster_than_the_guide_works_and_the_guide_comes_after_it()
    {
        Begin(ConditionalTutorialType.PendingChestUnlock);
        // The popup is opened right after the occasion arises, before the guide has had time to
        // appear. The guide then has to wait until the popup is closed.
        Runtime.Get<Screens>().Tell("notice", "shop").Forget();
        Wait(1.5);
        Assert.False(IsLed);
        Tap("OK");
        GoToGuide(ConditionalTutorialType.PendingChestUnlock, step: 0);
        Assert.Equal("chest0", Lifted!.SceneObject.Name);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    [InlineData(30)]
    public void A_long_list_shows_the_whole_animal_to_which_it_leads(int place)
    {
        var animals = Account.Config.CharacterConfig.Chars.Select(static animal => new ShownCharacter(animal.Id)).ToArray();
        // With all animals owned, the list is long enough to need scrolling.
        foreach (var animal in animals)
            CharacterRules.Earn(Account, animal.Id, 1);

        // The place counts from 0 in the order of names, so the largest case needs at least 31
        // animals in the configuration.
        var id = CharacterSortAttribute.NameAsc.Apply(animals).ElementAt(place).Id;
        // The choice is passed into Begin, so that it comes after the samples are filled in and
        // before the menu opens.
        Begin(ConditionalTutorialType.ItemEquip2d, () => CharacterRules.Select(Account, id));
        GoToGuide(ConditionalTutorialType.ItemEquip2d, step: 0);
        Touch(Hand.Finger);
        GoToGuide(ConditionalTutorialType.ItemEquip2d, step: 1);

        var tile = Lifted!;
        Assert.Equal(id, tile.GetComponent<SelectionMenu2DTileView>()?.Tile?.Character.Id);
        var (shown, window) = (FindPlace(tile), FindPlace(tile.GetComponentInParent<List>()!.Scroller.ScrollRect.Viewport));
        // Both the lower and the upper edge must lie within the visible part of the list, so a
        // tile that is cut in half fails.
        Assert.InRange(shown.Min.Y, window.Min.Y, window.Max.Y);
        Assert.InRange(shown.Max.Y, window.Min.Y, window.Max.Y);
    }

    [Fact]
    public void Nobody_stands_before_what_the_first_point_makes_better()
    {
        const ConditionalTutorialType Point = ConditionalTutorialType.WeaponPointsAvailable;
        Begin(Point);
        // The first pass has to run even though nothing is highlighted yet. After that the loop
        // ends as soon as the "add" button is highlighted, and this button is left untouched so
        // that its balloon can be measured.
        for (var step = 0; step == 0 || Lifted is not { SceneObject.Name: "add" }; step++)
        {
            GoToGuide(Point, step);
            if (Lifted is { SceneObject.Name: not "add" })
                Touch(Hand.Finger);
        }

        var balloon = Shown<RectTransform>(static part => part.SceneObject.Name == "balloon")!;
        // The nearest parent with bindings is the row of the attribute that the button improves.
        var attribute = (RectTransform)Lifted!.GetComponentInParent<Bindings>()!.Transform;
        // Rectangles that merely touch have an intersection without width or height, which is
        // allowed.
        Assert.False(FindPlace(balloon).Intersect(FindPlace(attribute)) is { Width: > 0, Height: > 0 });
    }

    [Fact]
    public void Nobody_is_led_to_a_chest_that_he_has_unlocked_on_his_way()
    {
        const ConditionalTutorialType Road = ConditionalTutorialType.PresentTrophyRoad;
        Begin(Road);
        GoToGuide(Road, step: 0);
        Touch(Hand.Finger);
        GoToGuide(Road, step: 1);
        // The chest changes between two steps without the tutorial's help, and Touch announces
        // this to the open screens. The tutorial then has to end as learnt, since its goal is
        // reached.
        Account.Chests.Data.MatchChests[0].UnlockTimestamp = 1;
        Account.Chests.Touch();
        Touch(Hand.Finger);
        Assert.True(Comes(() => !Hints.IsTriggered(Road)), "The tutorial waits for another chest.");
        AssertLearnt(Road);
    }

    [Fact]
    public void A_reminder_of_the_ring_of_animals_ends_with_the_ring()
    {
        Begin(ConditionalTutorialType.ItemEquip);
        // Switches the selection of animals to the other menu while the reminder is active. The
        // reminder belongs to the ring, so it has to be withdrawn.
        Account.AbTests.Data.Groups["selection_menu_2d"] = "true";
        Account.AbTests.Touch();
        Assert.True(Comes(() => !Hints.IsTriggered(ConditionalTutorialType.ItemEquip)));
        Assert.Equal(ConditionalTutorialType.None, Session.ReminderType);
    }

    [Fact]
    public void Whoever_turns_back_halfway_is_led_again()
    {
        Begin(ConditionalTutorialType.ItemEquip);
        for (var step = 0; step < 2; step++)
        {
            GoToGuide(ConditionalTutorialType.ItemEquip, step);
            Touch(Hand.Finger);
        }

        Runtime.Get<Menus>().GoHome();
        Wait(3);
        Assert.True(IsLed);
        // After the return the guide starts from the first element again, not from the step that
        // was reached.
        Assert.Equal("animals", Lifted!.SceneObject.Name);

        // The lion also speaks again if the player turns back before he has said anything else.
        new Finger(Runtime).Tap(Lifted);
        // This is too short for the next hint to be spoken, so the lion's last words are still the
        // ones that he has to repeat.
        Wait(0.2);
        Runtime.Get<Menus>().GoHome();
        Wait(3);
        Assert.True(IsLed);
        Assert.Contains(Localize("tutorial_animals", "fox"), Texts);
    }

    [Fact]
    public void Whoever_was_led_to_his_chest_is_not_asked_for_his_name_as_well()
    {
        const ConditionalTutorialType Chest = ConditionalTutorialType.PendingChestUnlock;
        Begin(Chest);
        // Set after Begin, so the preparations cannot overwrite it. The tutorial itself has to
        // clear it on its way.
        PlayerPreferences.ShouldRequestPlayerName = true;
        for (var step = 0; Hints.IsTriggered(Chest); step++)
        {
            GoToGuide(Chest, step);
            Touch(Hand.Finger);
        }

        Assert.False(PlayerPreferences.ShouldRequestPlayerName);
    }

    private static Rect FindPlace(RectTransform element)
    {
        // Two opposite corners are enough for an element that is not rotated. They may swap sides
        // on the way to the screen, so the smaller and larger values are sorted out per axis: (0,
        // 10) and (5, 2) give a rectangle from (0, 2) to (5, 10).
        var (one, other) = (Find(element.Rect.Min), Find(element.Rect.Max));
        return Rect.FromMinMax(Vector2.Min(one, other), Vector2.Max(one, other));

        Vector2 Find(Vector2 corner) => CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(corner, 0)));
    }

    private void Begin(ConditionalTutorialType type, Action? change = null)
    {
        // The order matters: answers and account data have to be ready before the menu opens, and
        // the tutorial is triggered only on the screen where it should begin.
        Serve();
        TutorialSamples.Furnish(Account, type);
        change?.Invoke();
        Open<MainMenuController>(Account);
        TutorialSamples.Enter(type);
        Wait(1);
        TutorialSamples.Trigger(type);
        Assert.True(Hints.IsTriggered(type), $"There is no occasion for {type}.");
    }

    /// <summary>Waits for the guide, and goes back towards home if it does not appear on this screen.</summary>
    private void GoToGuide(ConditionalTutorialType type, int step)
    {
        // The step serves only for this limit and for the messages. It does not choose what is
        // highlighted.
        Assert.True(step < 12, $"{type} has no end.");
        Assert.True(Comes(() => Runtime.Get<SceneWireframe>().CurrentLoadingViewController == null), "The loading screen stays.");
        // Waits up to 60 × 0.2 = 12 seconds on a screen, then goes back one screen and tries
        // again, four times in all.
        for (var tries = 0; tries < 4; tries++)
        {
            for (var waits = 0; waits < 60 && !IsLed; waits++)
                Wait(0.2);

            if (IsLed)
            {
                // The next frames let the guide settle. Until then the back key would still work.
                Wait(0.1);
                return;
            }

            // Going back makes the recorded way useless, because the next touches start from
            // another screen.
            _way.Clear();
            GoBack();
        }

        Assert.Fail($"Nobody leads through {type} at step {step}: {Top?.GetType().Name}, {string.Join(" | ", Texts)}");
    }

    /// <summary>Waits for the ceremony of a chest, whose scene is loaded from the disk.</summary>
    private void WaitForChest(ConditionalTutorialType type)
    {
        // Other tutorials return at once. For this one the next check of the loop would come too
        // early without the wait.
        if (type == ConditionalTutorialType.PendingChestOpen)
            Assert.True(Comes(() => !Hints.IsTriggered(type)), "The chest stays closed.");
    }

    private void Touch(Hand hand)
    {
        var element = Lifted!;
        // Recorded before the touch, because the element may disappear as a result of it.
        _way.Add(Remember(element));
        var input = Runtime.Get<InputState>();
        if (hand == Hand.Key)
        {
            // Press and release are kept apart by a short wait, so that the key is seen as down in
            // between.
            input.SetKey(Key.Enter, isDown: true);
            Wait(0.05);
            input.SetKey(Key.Enter, isDown: false);
        }
        else if (hand == Hand.Mouse)
        {
            // The pointer first rests on the element for a moment, so that the press finds it
            // there.
            input.SetMousePosition(Finger.CenterOf(element));
            Wait(0.05);
            input.SetButton(MouseButton.Left, isDown: true);
            Wait(0.05);
            input.SetButton(MouseButton.Left, isDown: false);
        }
        else
            new Finger(Runtime).Tap(element);

        Wait(1);
    }

    private void Suffer(Trouble trouble)
    {
        var wireframe = Runtime.Get<SceneWireframe>();
        switch (trouble)
        {
            case Trouble.Popup:
                Runtime.Get<Screens>().Tell("notice", "shop").Forget();
                Wait(1);
                Assert.False(IsLed);
                Tap("OK");
                break;
            case Trouble.LostConnection:
                wireframe.PresentLoadingView("connection");
                Wait(1);
                wireframe.DismissLoading("connection");
                Wait(1);
                break;
            case Trouble.Restart:
                // Imitates a restart without leaving the process: the session's memory is reset,
                // and the hints are removed so that the next lookup does not get the old ones.
                // Stored preferences and the account remain.
                Session.Initialize();
                Runtime.Remove(static service => service is IMenuHints);
                break;
            case Trouble.SecondTap:
                var element = Lifted!;
                _way.Add(Remember(element));
                // The place is worked out once, because the element may already be gone at the
                // second tap. There is no wait between the taps, which makes them as quick as
                // possible.
                var (finger, place) = (new Finger(Runtime), Finger.CenterOf(element));
                foreach (var phase in (ReadOnlySpan<TouchPhase>)[TouchPhase.Began, TouchPhase.Ended, TouchPhase.Began, TouchPhase.Ended])
                    finger.Touch(phase, place);

                Wait(1);
                break;
        }
    }

    /// <summary>Leaves the screens, and goes the same way again without the guide.</summary>
    private void ComeAgain(ConditionalTutorialType type)
    {
        // Goes through the shop first, so that the home screen is really left and entered anew
        // even if the player was already there.
        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(1);
        Runtime.Get<Menus>().GoHome();
        Wait(1);
        TutorialSamples.Enter(type);
        Wait(1);
        foreach (var find in _way)
        {
            // Screens may need time to build the element, so each one gets up to 12 seconds before
            // it is tapped.
            for (var waits = 0; waits < 60 && !find().Exists(); waits++)
                Wait(0.2);

            new Finger(Runtime).Tap(find()!);
            Wait(1);
        }
    }

    /// <summary>Returns a function that finds the same element on another visit.</summary>
    private Func<RectTransform?> Remember(RectTransform element)
    {
        // The special cases come first, because tiles, levels, cells and rows can share one name
        // with their neighbours. Each function searches anew when called, since the views of the
        // next visit can be different objects.
        if (element.GetComponent<SelectionMenu2DTileView>() is { })
            return () => Shown<SelectionMenu2DTileView>(static tile => tile.Tile is { Character.IsSelected: true });

        if (element.GetComponent<MiniLevelView>() is { Level: { } level })
            return () => Shown<MiniLevelView>(node => node.Level?.Config.Level == level.Config.Level);

        if (element.GetComponent<ItemCell>() is { Key: var item })
            return () => Shown<ItemCell>(cell => cell.Key == item);

        // Finds a row that still has points to spend, whichever weapon it belongs to.
        if (element.GetComponent<Bindings>() is { Source: WeaponTab })
            return () => Shown<Bindings>(static row => row.Source is WeaponTab { Points: > 0 });

        var name = element.SceneObject.Name;
        return () => Shown<RectTransform>(shown => shown.SceneObject.Name == name);
    }

    /// <summary>
    /// Takes the first active match and gives null if there is none, so callers can ask repeatedly
    /// until it appears.
    /// </summary>
    private RectTransform? Shown<T>(Func<T, bool> isMeant) where T : Component =>
        Runtime.Scenes.FindAll<T>().FirstOrDefault(shown => shown.SceneObject.ActiveInHierarchy && isMeant(shown)) is var found && found.Exists() ? (RectTransform)found.Transform : null;

    private void AssertLearnt(ConditionalTutorialType type)
    {
        Wait(2);
        Assert.False(IsLed);
        // The default here is 1, so a 0 can only come from a stored value: the tutorial has been
        // noted as learnt.
        Assert.Equal(0, PlayerPreferences.GetInt($"CanShowReminder_{type}", 1));
        Assert.Equal(ConditionalTutorialType.None, Session.ReminderType);
    }

    private void Serve()
    {
        // Covers the requests that the tutorials send on their way. A tutorial that calls another
        // route needs its answer added here.
        Answer("metagame.trophyRoadHandler.claimReward", static _ => new PurchaseAnswer());
        Answer("metagame.chestHandler.startUnlocking", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Answer("metagame.chestHandler.openMatchChest", static _ => new OpenMatchChestAnswer { MatchChests = { new DataChest(), new DataChest(), new DataChest(), new DataChest() } });
        Answer("metagame.playerItemHandler.swapLoadoutItems", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Answer("metagame.characterHandler.updateWeaponPoints", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Answer("metagame.characterHandler.upgradeCharacterLevel", _ =>
        {
            // The upgrade is cloned, so the level is added to the answer alone and reaches the
            // account only if the client applies that answer.
            var upgrade = UpgradeRules.Get(Account, Fox).Clone();
            upgrade.Upgrades.LevelsReached.Add(TutorialConstants.FirstUpgrade);
            return new CharacterUpgradeAnswer { CharUpgrade = upgrade, LoadoutSize = 1 };
        });
    }
}
