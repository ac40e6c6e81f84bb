using System.Numerics;
using Engine.Rendering;
using Engine.Tests.Assets;
using Engine.Ui;

namespace Engine.Tests.Ui;

public sealed class BindingTests : ContentFolderFixture
{
    private readonly SampleShop _shop = new();

    public BindingTests()
    {
        Write("Kit.set.xml", """
            <Assets>
              <Template name="List.default">
                <List is="TouchArea ScrollRect RecyclingScroller" size="600 400" viewport="#view" content="#rows" horizontal="false"/>
                <Group id="view" anchor="fill"><Group id="rows" anchor="fill top"><Group id="below" anchor="fill"/><Group id="above" anchor="fill"/></Group></Group>
                <Text id="empty" text="Nothing"/>
              </Template>
              <Template name="Carousel.default">
                <Carousel size="500 200"/>
                <Group id="view" anchor="fill"/>
                <Row><PageMark id="mark"/></Row>
              </Template>
              <Template name="SamplePrice.default"><SamplePrice/><Text text="{Amount} {Currency}"/></Template>
            </Assets>
            """);
    }

    [Fact]
    public void What_is_shown_follows_what_its_class_says()
    {
        var screen = Open("""<Text id="coins" text="{Coins}"/><Text id="line" text="{Coins} of {Goal:0.0}"/><Image id="full" active="{IsRich}"/>""");
        var (coins, line, full) = (Find<Text>(screen, "coins"), Find<Text>(screen, "line"), Find<Image>(screen, "full"));
        Assert.Equal(("1,200", "1,200 of 2000.0", false), (coins.Value, line.Value, full.SceneObject.ActiveSelf));

        _shop.Coins += 900;
        Runtime.Frame(1 / 60.0);
        Assert.Equal(("2,100", "2,100 of 2000.0", true), (coins.Value, line.Value, full.SceneObject.ActiveSelf));
    }

    [Fact]
    public void Nothing_stands_in_the_place_of_a_picture_that_is_still_to_come()
    {
        var screen = Open("""<Image id="face" sprite="{Face}"/><Image id="shape" color="#ffffff" active="false"/><Image id="icon" preserveAspect="true"/><RawImage/>""");
        var canvas = screen.AddComponent<Canvas>();
        Runtime.Frame(1 / 60.0);
        Assert.Equal(0, canvas.BatchCount);

        _shop.Face = Sprite.Of(new Texture2D(2, 2));
        Runtime.Frame(1 / 60.0);
        Assert.Equal(1, canvas.BatchCount);

        _shop.Face = null;
        Runtime.Frame(1 / 60.0);
        Assert.Equal(0, canvas.BatchCount);

        Find<Image>(screen, "shape").SceneObject.SetActive(true);
        Runtime.Frame(1 / 60.0);
        Assert.Equal(1, canvas.BatchCount);
    }

    [Fact]
    public void A_widget_tells_its_screen_although_it_calls_its_own_handler_the_same()
    {
        var screen = Open("""<SamplePrice id="price" amount="3" onSold="Welcome"/>""");
        Find<SamplePrice>(screen, "price").OnSold.Invoke();
        Assert.Equal("anything", _shop.Bought);
    }

    [Fact]
    public void Only_what_shows_a_changed_value_is_touched()
    {
        var screen = Open("""<Text id="coins" text="{Coins}"/><Text id="goal" text="{Goal}"/>""");
        _shop.Reads = 0;
        _shop.Coins++;
        _shop.Coins++;
        Runtime.Frame(1 / 60.0);
        Assert.Equal("1,202", Find<Text>(screen, "coins").Value);
        Assert.Equal(0, _shop.Reads);
    }

    [Fact]
    public void A_list_makes_an_element_for_every_item_and_hands_it_to_handlers()
    {
        var screen = Open("""
            <List id="offers" items="{Offers}" columns="3" spacing="10 20">
              <Button size="150 100" onClick="Buy"><Text text="{Name}"/><SamplePrice amount="{Price}" currency="{Unit}"/></Button>
            </List>
            """);
        var list = Find<List>(screen, "offers");
        Assert.False(list.Transform.Find("empty")!.SceneObject.ActiveSelf);
        Runtime.Frame(1 / 60.0);
        var buttons = list.GetComponentsInChildren<Button>();
        Assert.Equal(["Hat 0", "30 gems", "Hat 1", "31 gems", "Hat 2", "32 gems", "Hat 3"], list.GetComponentsInChildren<Text>().Take(7).Select(text => text.Value));
        Assert.Equal(-203.33f, buttons[0].RectTransform.LocalPosition.X, 0.1f);

        buttons[4].Click();
        Assert.Equal("Hat 4", _shop.Bought);

        _shop.Offers.RemoveAt(0);
        Runtime.Frame(1 / 60.0);
        Assert.Equal("Hat 1", list.GetComponentInChildren<Text>()!.Value);
        _shop.Offers.Clear();
        Runtime.Frame(1 / 60.0);
        Assert.Equal(["Nothing"], list.GetComponentsInChildren<Text>().Select(text => text.Value));
    }

    [Fact]
    public void A_list_opens_with_other_items_than_those_with_which_it_was_closed()
    {
        var screen = Open("""<List id="offers" items="{Offers}" page="{Coins}"><Text text="{Name}" size="150 100"/></List>""");
        Runtime.Frame(1 / 60.0);
        screen.SetActive(false);
        _shop.Offers.Replace([_shop.Offers[7]]);
        _shop.Coins++;
        screen.SetActive(true);
        Assert.Equal(["Hat 7"], Find<List>(screen, "offers").GetComponentsInChildren<Text>().Select(text => text.Value));
        Assert.Empty(Logged);
    }

    [Fact]
    public void A_handler_that_fails_later_is_heard_of()
    {
        Open("""<Button id="buy" onClick="Fail"/>""").GetComponentInChildren<Button>()!.Click();
        Runtime.Frame(1 / 60.0);
        Assert.Contains(Logged, static text => text.Contains("The shop is closed.", StringComparison.Ordinal));
    }

    [Fact]
    public void A_list_tells_what_is_in_its_middle()
    {
        var list = Find<List>(Open("""<List id="offers" items="{Offers}" columns="3" onMiddleChanged="Follow"><Image size="150 100"/></List>"""), "offers");
        Runtime.Frame(1 / 60.0);
        Assert.Equal([3], _shop.Followed);

        list.JumpTo(_shop.Offers[30], seconds: 0);
        Runtime.Frame(1 / 60.0);
        Runtime.Frame(1 / 60.0);
        Assert.Equal([3, 33], _shop.Followed);

        _shop.Offers.Clear();
        Runtime.Frame(1 / 60.0);
        Assert.Equal([3, 33], _shop.Followed);
    }

    [Fact]
    public void Elements_of_a_list_are_as_long_as_what_they_show()
    {
        var list = Find<List>(Open("""
            <List id="offers" items="{Offers}" spacing="0 10">
              <Group anchor="fill top"><LayoutElement preferredHeight="{Length}"/><ContentSizeFitter verticalFit="PreferredSize"/></Group>
            </List>
            """), "offers");
        Runtime.Frame(1 / 60.0);
        Assert.Equal([30, 31, 32, 33], Lengths().Take(4));
        Assert.Equal(100 * 30 + 99 * 100 / 2 + 99 * 10, list.Scroller.ContentLength, 0.1f);

        // The next cell moves before the frame is drawn, so the longer cell never overlaps it.
        _shop.Offers[1].Length = 130;
        Runtime.Frame(1 / 60.0);
        Assert.Equal([30, 130, 32], Lengths().Take(3));
        var third = list.Scroller.ActiveCellViews[2].RectTransform;
        Assert.Equal(30 + 10 + 130 + 10, -third.AnchoredPosition.Y, 0.1f);

        list.JumpToAPosition(list.Scroller.Content.TransformPoint(new Vector3(0, -2000, 0)));
        for (var i = 0; i < 40; i++)
            Runtime.Frame(1 / 60.0);

        Assert.Equal(2000 - 200, list.Scroller.ScrollPosition, 0.1f);

        IEnumerable<float> Lengths() => list.Scroller.ActiveCellViews.Select(static cell => MathF.Round(cell.RectTransform.Size.Y));
    }

    [Fact]
    public void A_list_that_is_filled_again_does_not_disturb_an_element_under_the_mouse()
    {
        var list = Find<List>(Open("""<List id="offers" items="{Offers}" columns="2"><Button is="Bounce" size="600 100"/></List>"""), "offers");
        Runtime.Frame(1 / 60.0);
        var button = list.GetComponentInChildren<Button>()!;
        button.GetComponent<Bounce>()!.SetHovered(true);
        Frames(60);
        var grown = button.RectTransform.LocalScale.X;
        Assert.InRange(grown, 0.51f, 0.53f);

        // Half as wide a column halves the element, which then grows from there.
        foreach (var (width, scale) in new[] { (600, 1), (300, 0.5f) })
        {
            _shop.Offers.Replace([.. _shop.Offers.Reverse()]);
            ((RectTransform)list.Transform).SizeDelta = new Vector2(width, 400);
            Runtime.Frame(1 / 60.0);
            Assert.Equal(grown * scale, button.RectTransform.LocalScale.X, scale < 1 ? 0.02f : 0.0001f);
        }

        Frames(60);
        button.GetComponent<Bounce>()!.SetHovered(false);
        Frames(60);
        Assert.Equal(0.25f, button.RectTransform.LocalScale.X, 0.0001f);

        void Frames(int count)
        {
            for (var i = 0; i < count; i++)
                Runtime.Frame(1 / 60.0);
        }
    }

    [Fact]
    public void The_room_around_elements_grows_with_them()
    {
        var list = Find<List>(Open("""<List id="offers" items="{Offers}" grows="true" spacing="0 10" padding="0 0 20 30"><Image size="150 100"/></List>"""), "offers");
        Runtime.Frame(1 / 60.0);
        Assert.Equal(4 * (100 * 100 + 99 * 10 + 20 + 30), list.Scroller.ContentLength, 0.1f);
        Assert.Equal(4 * (20 + 100 + 10), list.Scroller.GetPositionOf(1), 0.1f);

        ((RectTransform)list.Transform).SizeDelta = new Vector2(300, 400);
        Runtime.Frame(1 / 60.0);
        Assert.Equal(2 * (100 * 100 + 99 * 10 + 20 + 30), list.Scroller.ContentLength, 0.1f);
    }

    [Fact]
    public void Marks_stand_between_the_items_of_a_list_and_scroll_along()
    {
        var list = Find<List>(Open("""
            <List id="offers" items="{Offers}" spacing="0 10">
              <Group anchor="fill top" size="0 90"/>
              <below><Image id="way" is="ListMark" from="-0.5" place="2" anchor="fill"/></below>
              <above><Image id="mark" is="ListMark" place="1.25" size="40 40" anchor="top"/><Image id="heading" is="ListHeading" from="1.5" place="30.5" margin="0" size="40 60" anchor="top"/></above>
            </List>
            """), "offers");
        Runtime.Frame(1 / 60.0);
        var (way, mark) = (Find<RectTransform>(list.SceneObject, "way"), Find<RectTransform>(list.SceneObject, "mark"));
        Assert.Equal((-(245 / 2f), 245), (way.AnchoredPosition.Y, way.Size.Y));
        Assert.Equal((-170, 40), (mark.AnchoredPosition.Y, mark.Size.Y));

        // A heading scrolls into view with its items, and then stays in the middle of the window.
        var heading = Find<RectTransform>(list.SceneObject, "heading");
        Assert.Equal(-195, heading.AnchoredPosition.Y);
        list.JumpTo(_shop.Offers[10], seconds: 0);
        Runtime.Frame(1 / 60.0);
        Assert.Equal(-list.Scroller.ScrollPosition - 200 + 30, heading.AnchoredPosition.Y);

        list.JumpTo(_shop.Offers[40], seconds: 0);
        Runtime.Frame(1 / 60.0);
        Assert.Equal("above", list.Scroller.Content.Children.Last().SceneObject.Name);
    }

    [Fact]
    public void Items_of_different_classes_have_cells_of_their_own()
    {
        var screen = Open("""
            <Column id="rows" items="{Mixed}"><Text of="SampleOffer" text="{Name}: {Shop.Goal}"/><Image of="String" name="{this}"/><Text text="{this} {Goal}"/></Column>
            """.Replace("""<Image of="String" name="{this}"/>""", "", StringComparison.Ordinal).Replace("{Shop.Goal}", "{Goal}", StringComparison.Ordinal));
        Assert.Equal(["Hat 0: 2,000", "a line 2,000"], Find<Repeater>(screen, "rows").GetComponentsInChildren<Text>().Select(text => text.Value));
    }

    [Fact]
    public void Texts_of_a_row_have_the_size_at_which_the_longest_fits()
    {
        var row = Find<Repeater>(Open("""<Row id="row" items="{Wares}"><Text size="100 50" text="{this}" wraps="false" bestFit="true" minSize="5" maxSize="40"/></Row>"""), "row");
        Runtime.Frame(1 / 60.0);
        Assert.InRange(Assert.Single(Sizes().Distinct()), 5, 39);

        _shop.Wares = ["A", "B"];
        Runtime.Frame(1 / 60.0);
        Assert.Equal([40, 40], Sizes());

        IEnumerable<float> Sizes() => row.GetComponentsInChildren<Text>().Select(static text => text.Layout.Glyphs[0].Size);
    }

    [Fact]
    public void A_control_writes_back_what_the_player_chose()
    {
        var screen = Open("""<Toggle id="sound" isOn="{HasSound}"/>""");
        var toggle = Find<Toggle>(screen, "sound");
        toggle.IsOn = true;
        Assert.True(_shop.HasSound);
        _shop.HasSound = false;
        Runtime.Frame(1 / 60.0);
        Assert.False(toggle.IsOn);
    }

    [Fact]
    public void A_carousel_shows_one_item_after_the_other()
    {
        while (_shop.Offers.Count > 3)
            _shop.Offers.RemoveAt(3);

        var carousel = Find<Carousel>(Open("""<Carousel id="banners" items="{Offers}"><Text text="{Name}"/></Carousel>"""), "banners");
        Assert.Equal((_shop.Offers[0], true, 500f), (carousel.Current, carousel.IsSliding, MathF.Abs(Shown().Single().RectTransform.AnchoredPosition.X)));
        for (var i = 0; i < 220; i++)
            Runtime.Frame(1 / 60.0);

        Assert.Equal(["Hat 1"], Shown().Select(static text => text.Value));
        Assert.Equal(["False", "True", "False"], carousel.GetComponentsInChildren<PageMark>().Select(static mark => mark.IsOn.ToString()));

        // When the shown item is removed, the carousel slides on at once; a single item stays.
        _shop.Offers.RemoveAt(1);
        _shop.Offers.RemoveAt(1);
        for (var i = 0; i < 600; i++)
            Runtime.Frame(1 / 60.0);

        Assert.Equal((_shop.Offers[0], false), (carousel.Current, carousel.IsSliding));
        Assert.Empty(carousel.GetComponentsInChildren<PageMark>());
        _shop.Offers.Clear();
        for (var i = 0; i < 30; i++)
            Runtime.Frame(1 / 60.0);

        Assert.Empty(Shown());

        Text[] Shown() => carousel.GetComponentsInChildren<Text>();
    }

    [Fact]
    public void What_leaves_a_carousel_makes_room_for_the_next_and_nothing_moves_while_it_is_switched_off()
    {
        while (_shop.Offers.Count > 4)
            _shop.Offers.RemoveAt(4);

        var offers = _shop.Offers.ToArray();
        var carousel = Find<Carousel>(Open("""<Carousel id="banners" items="{Offers}"><Text text="{Name}"/></Carousel>"""), "banners");
        Pass(0.5);
        carousel.Slide();
        Pass(0.5);
        _shop.Offers.Remove(offers[1]);
        Pass(0.1);
        Assert.Equal((offers[2], true), (carousel.Current, carousel.IsSliding));

        // Disabling the carousel ends its slide. An item that is removed then stays visible until the carousel is enabled again.
        carousel.Enabled = false;
        _shop.Offers.Remove(offers[2]);
        Pass(10);
        Assert.Equal((offers[2], false), (carousel.Current, carousel.IsSliding));
        carousel.Enabled = true;
        Pass(0.5);
        Assert.Equal(offers[3], carousel.Current);

        // After a touch, the carousel waits longer before it slides on.
        Pass(2);
        carousel.OnPossibleDrag(null!);
        Pass(9);
        Assert.Equal(offers[3], carousel.Current);
        Pass(2);
        Assert.Equal(offers[0], carousel.Current);

        void Pass(double seconds)
        {
            for (var i = 0; i < seconds * 60; i++)
                Runtime.Frame(1 / 60.0);
        }
    }

    [Theory]
    [InlineData("""<Text text="{Coinz}"/>""", "SampleShop has no [Bind] property \"Coinz\"; did you mean \"Coins\"?")]
    [InlineData("""<Text fontSize="{Name}"/>""", "is a String, not a Single")]
    [InlineData("""<Text text="{Secret}"/>""", "Secret")]
    [InlineData("""<List items="{Offers}"><Text text="{Prise}"/></List>""", "SampleOffer has no property \"Prise\"; did you mean \"Price\"?")]
    [InlineData("""<List items="{Offers}"><Text of="Ofer"/></List>""", "Ofer")]
    [InlineData("""<Text text="{Coins"/>""", "not closed")]
    [InlineData("""<Button onClick="Bye"/>""", "No handler \"Bye\"")]
    [InlineData("""<Button onClick="Buy"/>""", "Buy needs a SampleOffer")]
    [InlineData("""<Toggle onMark="{Coins}"/>""", "cannot change")]
    public void Mistakes_are_told_with_file_and_line(string element, string named)
    {
        Write("SampleShopView.xml", $"<Template>\n{element}\n</Template>");
        Assert.Null(Assets.Load<SceneObject>("SampleShopView"));
        Assert.Contains(Logged, text => text.StartsWith("SampleShopView.xml(2)", StringComparison.Ordinal) && text.Contains(named, StringComparison.Ordinal));
    }

    private SceneObject Open(string elements)
    {
        Write("SampleShopView.xml", $"<Template>{elements}</Template>");
        var screen = Assets.Load<SceneObject>("SampleShopView")?.Instantiate();
        Assert.True(screen.Exists(), string.Join('\n', Logged));
        Bindings.Connect(screen, _shop);
        return screen;
    }

    private static T Find<T>(SceneObject screen, string id) where T : class => screen.Transform.FindDeep(id)!.GetComponent<T>()!;
}

/// <summary>The view model of the templates in these tests.</summary>
[Screen("SampleShopView")]
internal sealed partial class SampleShop
{
    public SampleShop() => Coins = 1200;

    [Bind] public partial int Coins { get; set; }
    [Bind] public partial bool HasSound { get; set; }
    [Bind] public partial Sprite? Face { get; set; }
    [Bind] public bool IsRich => Coins >= Goal;
    [Bind] public string Name => "Shop";
    [Bind] public ObservableList<SampleOffer> Offers { get; } = new(Enumerable.Range(0, 100).Select(number => new SampleOffer("Hat " + number, 30 + number)));
    [Bind] public partial IReadOnlyList<string> Wares { get; set; } = ["A", "A hat with feathers"];
    [Bind] public object[] Mixed => [Offers[0], "a line"];

    [Bind]
    public float Goal
    {
        get
        {
            Reads++;
            return 2000;
        }
    }

    public string Secret => "not for templates";
    public int Reads { get; set; }
    public string? Bought { get; private set; }

    public List<int> Followed { get; } = [];

    [Handler] private void Buy(SampleOffer offer) => Bought = offer.Name;
    [Handler] private void Follow(int index) => Followed.Add(index);
    [Handler] private void Welcome() => Bought = "anything";

    [Handler]
    private async Task Fail()
    {
        await Task.Yield();
        throw new InvalidOperationException("The shop is closed.");
    }
}

internal sealed partial record SampleOffer(string Name, int Price)
{
    [Bind] public partial float Length { get; set; } = Price;

    public string Unit => "gems";
}

/// <summary>A widget that binds its parts to its own properties.</summary>
internal sealed partial class SamplePrice : UiBehaviour
{
    [Bind] public partial int Amount { get; set; }
    [Bind] public partial string Currency { get; set; } = "";

    [Field] public ObjectEvent OnSold { get; private set; } = new();

    [Handler] private void Welcome() => OnSold.Invoke();
}
