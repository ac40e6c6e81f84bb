/*
 * Drives the screens where a player browses and picks an animal: the turning ring, the list of
 * cards and the details behind them. Tests act through taps, keys, the wheel, touches and server
 * answers, then read the front animal, the top screen or the visible texts. Many steps are
 * followed by Wait because turning and opening take frames; without it the next check may read a
 * state that is still changing. Tests about late replies hold the server's answer in a
 * TaskCompletionSource and release it once the player has moved on.
 */
using Engine.Input;
using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Animals;
using Game.Screens.Characters;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.Stickers;
using Game.Screens.TrophyRoad;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Characters;

public sealed class SelectionTests : ScreenTest
{
    [Fact]
    public void Players_look_around_and_come_back_to_whom_they_looked_at()
    {
        var menu = Open<SelectionMenuController>();
        Assert.Equal("cat", menu.Front!.Id);

        // The first tap on a neighbour only turns the ring to it; the second, on the animal that
        // is now in front, opens its details.
        Tap("Gorilla");
        Assert.Equal("gorilla", menu.Front.Id);

        Tap("Gorilla");
        On<CharacterStatsSideBarViewController>();
        See("Gorilla", "Health");
        GoBack();
        On<SelectionMenuController>();
        Assert.Equal("gorilla", menu.Front.Id);

        // The enter key also works after a click. With Alt, it switches to full screen.
        Tap("Upgrade");
        GoBack();
        var input = Runtime.Get<InputState>();
        // Alt comes first because that pass must leave the ring open: with hasAlt true Top is
        // still the selection menu, with false Enter has led away from it. In the other order the
        // second pass would start on another screen.
        foreach (var hasAlt in new[] { true, false })
        {
            input.SetKey(Key.Alt, hasAlt);
            input.SetKey(Key.Enter, isDown: true);
            Wait(1);
            input.SetKey(Key.Enter, isDown: false);
            Assert.Equal(hasAlt, Top is SelectionMenuController);
        }
    }

    [Fact]
    public void The_ring_keeps_the_order_of_its_animals_when_a_skin_waits_for_one_of_them()
    {
        var order = Open<SelectionMenuController>().Characters.Select(static animal => animal.Id).ToArray();
        CharacterRules.EarnSkin(Account, order.First(id => !CharacterRules.Has(Account, id)), 1);
        Assert.Equal(order, Open<SelectionMenuController>(Account).Characters.Select(static animal => animal.Id));
    }

    [Fact]
    public void An_animal_is_not_heard_behind_what_covers_its_details()
    {
        Open<CharacterStatsSideBarViewController>(new CharacterDetails("cat", CharSideBarButton.Cosmetics));
        var voice = Runtime.Scenes.FindFirst<CharacterAnimationSoundController>()!;
        Assert.True(voice.IsLobbyEnabled);
        Tap("Change");
        On<StickerDeckPopupController>();
        Assert.False(voice.IsLobbyEnabled);
        GoBack();
        Assert.True(voice.IsLobbyEnabled);
    }

    [Fact]
    public void The_list_keeps_its_order()
    {
        Open<SelectionMenu2DViewController>();
        Tap("Name, A to Z");
        // The name of the current order is what opens the choices. A screen opened afresh must
        // then report TrophiesDesc, so the choice has to outlive the screen it was made on.
        Tap("Most trophies");
        Assert.Equal(CharacterSortAttribute.TrophiesDesc, Open<SelectionMenu2DViewController>().Order);
    }

    [Fact]
    public void An_animal_is_no_longer_new_once_its_player_has_looked_at_it_in_the_list()
    {
        Open<SelectionMenu2DViewController>();
        CharacterRules.Earn(Account, "bat", 1);
        Wait(0.5);
        Tap("Bat");
        Assert.False(CharacterRules.Find(Account, "bat")!.IsNew);
    }

    [Fact]
    public void Keys_and_wheel_bring_the_animal_on_their_side_to_the_front()
    {
        var menu = Open<SelectionMenuController>();
        var input = Runtime.Get<InputState>();
        // The pointer has to rest on the ring, since the wheel acts on what lies under it.
        input.SetMousePosition(Finger.CenterOf(Find<CharSelector>("ring")));
        // Each pair holds a move to the right and its reverse. The last pair sends half a notch
        // twice, which must add up to one step, as -0.5 and -0.5 make -1.
        foreach (var (right, left) in ((Action, Action)[])[(() => Press(Key.Right), () => Press(Key.Left)), (() => Press(Key.D), () => Press(Key.A)), (() => Scroll(-1), () => Scroll(1)), (() => Scroll(-0.5f, -0.5f), () => Scroll(0.5f, 0.5f))])
        {
            var first = menu.Front!.Title;
            right();
            Wait(1);
            // The former front animal must now stand left of the new one on the screen, which
            // proves the direction of the turn and not only that it happened.
            Assert.True(Finger.CenterOf(Find<Text>(first)).X < Finger.CenterOf(Find<Text>(menu.Front.Title)).X);
            left();
            Wait(1);
            Assert.Equal(first, menu.Front.Title);
        }

        // Held, the key repeats 30 times a second, too fast to choose an animal.
        var seen = new HashSet<string>();
        // The key goes down 30 times without a release, once per 1/30 second, so a whole second
        // passes. Between 3 and 10 different animals in front means that the ring moves on but
        // does not follow each repeat.
        for (var i = 0; i < 30; i++)
        {
            input.SetKey(Key.Right, isDown: true);
            Wait(1 / 30.0);
            seen.Add(menu.Front!.Title);
        }

        Assert.InRange(seen.Count, 3, 10);

        void Press(Key key)
        {
            input.SetKey(key, isDown: true);
            Wait(0.1);
            input.SetKey(key, isDown: false);
        }

        void Scroll(params ReadOnlySpan<float> notches)
        {
            foreach (var part in notches)
            {
                input.AddScroll(new(0, part));
                Wait(0.1);
            }
        }
    }

    [Fact]
    public void A_ring_that_is_turned_before_its_animals_come_does_not_fail()
    {
        // SampleScreens.Open hands back the menu before its animals are there, hence the null
        // Front. Both the turn and the click on details come in that gap and must neither open a
        // screen nor log an error; the cat still ends up in front.
        var menu = SampleScreens.Open<SelectionMenuController>();
        Assert.Null(menu.Front);
        Find<CharSelector>("ring").Next();
        Find<Button>("details").Click();
        Wait(1);
        On<SelectionMenuController>();
        Assert.Equal("cat", menu.Front!.Id);
        Assert.DoesNotContain(Logged, static entry => entry.Type >= LogType.Error);
    }

    [Fact]
    public void A_thrown_ring_comes_to_rest_with_one_animal_in_front()
    {
        var menu = Open<SelectionMenuController>();
        var seen = new HashSet<string>();
        // The offsets run from 300 to -250, a pull of 550 to the left in four points. The loop
        // then watches the ring for 40 times 0.1, or 4 seconds, while it runs out.
        new Finger(Runtime).Drag(Find<CharSelector>("ring"), new(300, 0), new(200, 0), new(0, 0), new(-250, 0));
        for (var i = 0; i < 40; i++)
        {
            Wait(0.1);
            seen.Add(menu.Front!.Id);
        }

        // The screen names only the animal at which the ring stops.
        Assert.DoesNotContain("cat", seen);
        Assert.Single(seen);
        var middle = Finger.CenterOf(Find<CharSelector>("ring")).X;
        Assert.Equal(middle, Finger.CenterOf(Find<Text>(menu.Front!.Title)).X, 4);
    }

    [Fact]
    public void A_ring_thrown_by_the_same_hand_turns_equally_far_on_any_screen()
    {
        var menu = Open<SelectionMenuController>();
        var ring = Find<CharSelector>("ring");
        Assert.Single(new[] { 15, 60, 240 }.Select(Throw).Distinct());

        string Throw(int framesPerSecond)
        {
            const float pixelsPerSecond = 3000;
            ring.SetSelectedChar("cat");
            var place = Finger.CenterOf(ring);
            Touch(TouchPhase.Began);
            // Whole-number division gives 2, 10 and 40 moves of 200, 50 and 12.5 pixels at 15, 60
            // and 240 frames. The finger thus travels 400, 500 and 500 pixels at the same 3000 per
            // second, and the slowest case must still end at the same animal in spite of its
            // shorter way.
            for (var frame = 0; frame < framesPerSecond / 6; frame++)
            {
                place.X += pixelsPerSecond / framesPerSecond;
                Touch(TouchPhase.Moved);
            }

            Touch(TouchPhase.Ended);
            Wait(3);
            return menu.Front!.Id;

            void Touch(TouchPhase phase)
            {
                Runtime.Get<InputState>().SetTouch(1, phase, place);
                Frames(1, 1.0 / framesPerSecond);
            }
        }
    }

    [Fact]
    public void What_an_animal_stands_on_leads_to_its_road()
    {
        var menu = Open<SelectionMenuController>();
        var pedestal = Runtime.Scenes.FindAll<CharStateView>().First(static state => state.Character!.Id == "cat").GetComponentInChildren<CharacterPedestal>()!;
        // The pedestal takes both gestures: a drag that starts on it turns the ring and must not
        // open the road, while a tap does. The cat is brought back to the front before the tap
        // because the drag has moved it away.
        new Finger(Runtime).Drag(pedestal, new(0, 0), new(-100, 0), new(-300, 0));
        Wait(2);
        On<SelectionMenuController>();
        Assert.NotEqual("cat", menu.Front!.Id);

        Find<CharSelector>("ring").SetSelectedChar("cat");
        Wait(0.2);
        new Finger(Runtime).Tap(pedestal);
        Wait(1);
        Assert.Equal("cat", On<ProgressionViewController>().Shown);
        GoBack();
        On<SelectionMenuController>();
    }

    [Fact]
    public void Animals_out_of_sight_take_no_taps()
    {
        Open<SelectionMenuController>();
        var hits = new List<PointerHit>();
        Runtime.Get<EventSystem>().FindAll(new(1, 1), hits);
        Assert.DoesNotContain(hits, static hit => hit.SceneObject!.GetComponent<CharacterPedestal>().Exists());
    }

    [Fact]
    public void Only_an_animal_that_one_has_comes_along()
    {
        var menu = Open<SelectionMenuController>();
        Find<CharSelector>("ring").SetSelectedChar("wolf");
        Wait(0.1);
        Assert.False(Shows("Choose"));

        Find<CharSelector>("ring").SetSelectedChar("lion");
        Wait(0.1);
        Tap("Choose");
        WaitFor<MainMenuController>();
        Assert.Equal("lion", Account.Inventory.Data.SelectedCharId);
        Assert.Equal("lion", menu.Front!.Id);
    }

    [Fact]
    public void Whoever_chooses_with_two_taps_is_not_taken_into_a_match()
    {
        CharacterSamples.Furnish(Account);
        Open<MainMenuController>(Account);
        Runtime.Get<Screens>().Open<SelectionMenuController>().Forget();
        Wait(1);
        Find<CharSelector>("ring").SetSelectedChar("lion");
        Wait(0.1);
        // The place is measured once, before the first tap, because that tap leads away from the
        // menu. The second lands on the same spot 0.2 seconds later, whatever is shown there by
        // then.
        var (finger, place) = (new Finger(Runtime), Finger.CenterOf(Find<RectTransform>("Choose")));
        for (var i = 0; i < 2; i++)
        {
            finger.Touch(TouchPhase.Began, place);
            finger.Touch(TouchPhase.Ended, place);
            Wait(0.2);
        }

        Wait(1);
        On<MainMenuController>();
        // The battle button must work again after the wait, so ignoring the second tap may not
        // last.
        Tap("Battle!");
        Assert.IsNotType<MainMenuController>(Top);
    }

    [Fact]
    public void One_tap_leads_from_an_explanation_to_the_next_and_a_key_to_the_next_animal()
    {
        Open<SelectionMenuController>();
        var slots = Runtime.Scenes.FindAll<CharSkillSlotView>().Where(static slot => slot.IsActiveAndEnabled).ToArray();
        // The taps follow one another without closing the explanation before, so each slot has to
        // bring up its own text at once.
        foreach (var slot in slots)
        {
            new Finger(Runtime).Tap(slot);
            Wait(0.3);
            See(slot.Skill!.Title, slot.Skill.Description);
        }

        Assert.Equal(2, slots.Length);
        var last = slots[^1].Skill!.Description;
        Runtime.Get<InputState>().SetKey(Key.Right, isDown: true);
        Wait(1);
        Assert.DoesNotContain(last, Texts);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Treats_win_an_animal_over(bool isLookedAtClosely)
    {
        Answer("metagame.characterHandler.unlockCharacter", _ => new DefaultAnswer { Code = "QOR-200" });
        Open<SelectionMenuController>();
        CharacterRules.EarnTreats(Account, "wolf", 500);
        Find<CharSelector>("ring").SetSelectedChar("wolf");
        Wait(0.1);
        if (isLookedAtClosely)
            Tap("Find out more");

        Tap("Befriend");
        Assert.True(CharacterRules.Has(Account, "wolf"));
        WaitFor<RewardViewController>();
        Wait(1);
        See("Wolf");
        // The reveal is clicked until it closes. The limit of 100 clicks, about 10 seconds, keeps
        // a reveal that does not end from hanging the test; the checks below then fail instead.
        for (var i = 0; i < 100 && Top is RewardViewController; i++)
        {
            Find<Button>("screen").Click();
            Wait(0.1);
        }

        Wait(1);
        See("Choose");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_has_left_an_animal_before_the_server_lets_it_come_along_stays_where_he_is(bool isStillBelow)
    {
        // The answer stays pending until SetResult, so the test decides where the player is when
        // it comes. In one case the details still lie under the shop, in the other they have been
        // left; in both the late permission may not pull the player out of the shop.
        var answer = new TaskCompletionSource<IMessage>();
        Answer("metagame.playerHandler.changeChar", answer.Task);
        CharacterSamples.Furnish(Account);
        Open<MainMenuController>(Account);
        Runtime.Get<Screens>().Open<SelectionMenuController>(setup: static animals => animals.ShowDetails("lion", CharSideBarButton.Info)).Forget();
        Wait(1);
        Tap("Choose");
        On<CharacterStatsSideBarViewController>();
        if (!isStillBelow)
            GoBack();

        Runtime.Get<Screens>().Open<ShopViewController>().Forget();
        Wait(1);
        answer.SetResult(new DefaultAnswer());
        Wait(1);
        On<ShopViewController>();
    }

    [Fact]
    public void Players_who_return_from_the_shop_find_the_animals_as_they_left_them()
    {
        CharacterSamples.Furnish(Account);
        Open<MainMenuController>(Account);
        Runtime.Get<Screens>().Open<SelectionMenuController>().Forget();
        Wait(1);
        Find<CharSelector>("ring").SetSelectedChar("wolf");
        Wait(0.1);
        GoShopping();
        Assert.Equal("wolf", On<SelectionMenuController>().Front!.Id);

        Tap("cards");
        Find<List>("animals").Scroller.ScrollPosition = 400;
        GoShopping();
        Assert.Equal(400, Find<List>("animals").Scroller.ScrollPosition);

        void GoShopping()
        {
            Runtime.Get<Screens>().Open<ShopViewController>().Forget();
            Wait(1);
            GoBack();
        }
    }

    [Fact]
    public void An_animal_that_treats_win_over_is_greeted_wherever_its_player_is_by_then()
    {
        // Held back until the player is on the main menu again: the greeting must open from there
        // and not depend on the screen that asked.
        var answer = new TaskCompletionSource<IMessage>();
        Answer("metagame.characterHandler.unlockCharacter", answer.Task);
        CharacterSamples.Furnish(Account);
        CharacterRules.EarnTreats(Account, "wolf", 500);
        Open<MainMenuController>(Account);
        Runtime.Get<Screens>().Open<SelectionMenuController>().Forget();
        Wait(1);
        Find<CharSelector>("ring").SetSelectedChar("wolf");
        Wait(0.1);
        Tap("Befriend");
        GoBack();
        On<MainMenuController>();
        answer.SetResult(new DefaultAnswer { Code = "QOR-200" });
        WaitFor<RewardViewController>();
        See("Wolf");
    }

    [Fact]
    public void The_ring_rests_out_of_sight_and_knows_whom_its_player_has_won_meanwhile()
    {
        CharacterSamples.Furnish(Account);
        Open<MainMenuController>(Account);
        Tap("level");
        WaitFor<CharacterStatsSideBarViewController>();
        Assert.Empty(Runtime.Scenes.FindAll<CharSelector>());
        GoBack();
        Tap("Animals");
        Wait(1);
        GoBack();
        CharacterRules.Earn(Account, "elephant", 1);
        Tap("Animals");
        var ring = WaitFor<SelectionMenuController>().Characters.Select(static animal => animal.Id).ToList();
        Assert.True(ring.IndexOf("elephant") > ring.IndexOf("lion"));
        Wait(1);
        // The ring has taken in a new animal since it was last shown, and still each id may stand
        // on one view only.
        Assert.Distinct(Runtime.Scenes.FindAll<CharStateView>().Select(static state => state.Character!.Id));
    }

    [Fact]
    public void Names_in_a_list_stand_by_their_sound()
    {
        Answer("metagame.playerHandler.changeChar", _ => new DefaultAnswer());
        CharacterSamples.Furnish(Account);
        Account.AbTests.Data.Groups["selection_menu_2d"] = "true";
        Speak("zh-CN");
        Open<SelectionMenuController>(Account);
        // The order follows the pinyin of the first character: da, hu, mao, qi, qing, shi, xi.
        Assert.Equal(["大猩猩", "狐狸", "猫头鹰", "企鹅", "青蛙", "狮子", "犀牛"], Names());

        Tap("名称 A-Z");
        Tap("奖杯从多到少");
        Assert.Equal(["犀牛", "大猩猩", "狐狸", "企鹅", "狮子", "青蛙", "猫头鹰"], Names());

        // The back key first closes the list's menu, and leaves the screen with the next press.
        See("名称 A-Z");
        GoBack();
        Assert.DoesNotContain("名称 A-Z", Texts);
        Tap("犀牛");
        GoBack();
        Assert.DoesNotContain("选择出战", Texts);

        Tap("犀牛");
        Tap("选择出战");
        WaitFor<MainMenuController>();
        Assert.Equal("rhino", Account.Inventory.Data.SelectedCharId);
    }

    /// <summary>
    /// Titles of the owned animals in the order in which FindAll returns the tiles, so the checks
    /// rest on that order matching the list.
    /// </summary>
    private string[] Names() =>
        [.. Runtime.Scenes.FindAll<SelectionMenu2DTileView>().Where(static tile => tile.Tile is { Character.IsOwned: true }).Select(static tile => tile.Tile!.Character.Title)];
}
