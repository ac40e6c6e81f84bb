/*
 * Checks the effects that accompany a gain: icons flying to a counter, a number counting up, a bar
 * filling and a sheet of tiles, along with the short form of amounts. The constructor builds a
 * canvas with a counter and a flight effect whose three events are noted in _told. Tests set up
 * the effect, play it and run frames; the other effects get elements of their own.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Ui;
using Game.Platform.Texts;
using Game.Platform.Tweens;

namespace Game.Platform.Tests.Tweens;

public sealed class CurrencyFlightTests : RuntimeTest
{
    private readonly List<string> _told = [];
    private readonly UITween_CurrenciesToTarget _effect;

    public CurrencyFlightTests()
    {
        var canvas = RectTransform.Create("Canvas").AddComponent<Canvas>();
        var target = RectTransform.Create("Counter", canvas.Transform);
        // The effect itself keeps its starting place, so the icons have 400 units to cover from
        // left to right.
        target.AnchoredPosition = new Vector2(400, 200);
        _effect = RectTransform.Create("Flight", canvas.Transform).AddComponent<UITween_CurrenciesToTarget>();
        _effect.Target = target;
        _effect.OnFirstHit.Add(() => _told.Add("first"));
        _effect.OnHit.Add(() => _told.Add("hit"));
        _effect.OnLastHit.Add(() => _told.Add("last"));
    }

    [Fact]
    public void Icons_fly_to_the_counter_and_vanish_there()
    {
        // Two icons at once and two more 0.2 s later, four in all.
        _effect.Bursts.Add(new Burst(0, 2, 2, 0.2f));
        _effect.Flight.StartLife = 0.5f;
        _effect.Play();
        Frames(20);
        Assert.Equal(4, _effect.Pool.Count);
        // Strictly between start and counter, so the first icon is seen on its way and not at
        // either end.
        Assert.InRange(_effect.Pool[0].Transform.Position.X - _effect.Transform.Position.X, 1, 399);
        Frames(40);
        Assert.Equal(["first", "last"], _told.Where(static told => told != "hit"));
        Assert.Equal(4, _told.Count(static told => told == "hit"));
        Assert.Equal(0, _effect.Transform.ChildCount);
    }

    /// <summary>
    /// Two cases in which no icon arrives in time: none is sent, or its life of 60 s outlasts the
    /// effect's 0.5 s. Both events must come even so, or whoever waits for the last one would wait
    /// forever.
    /// </summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 60)]
    public void Whoever_waits_for_the_last_icon_is_told(int icons, float life)
    {
        (_effect.Duration, _effect.Flight.StartLife) = (0.5f, life);
        _effect.Bursts.Add(new Burst(0, icons));
        _effect.Play();
        Frames(40);
        Assert.Equal(["first", "last"], _told.Where(static told => told != "hit"));
        Assert.Equal((false, 0), (_effect.IsPlaying, _effect.Pool.Count));
    }

    /// <summary>Screens play the effect after a delay, in which a restart of the game may hide it.</summary>
    [Fact]
    public void An_effect_that_was_hidden_before_it_begins_is_no_fault()
    {
        _effect.SceneObject.SetActive(false);
        // Play meets an inactive object here and has to put up with it without logging anything.
        _effect.Play();
        Assert.Empty(Logged);
    }

    /// <summary>
    /// The total is the icons per burst times the repeats. It does not rise with every step of the
    /// amount: 10 gives 9 icons, 11 gives 6.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(10, 9)]
    [InlineData(11, 6)]
    [InlineData(251, 10)]
    [InlineData(2501, 16)]
    public void A_greater_amount_lets_more_icons_fly(int amount, int icons)
    {
        var burst = CurrenciesToTargetAnimator.Size(new Burst(0, 1), amount);
        Assert.Equal(icons, burst.Count.Evaluate(0.5f) * burst.RepeatCount);
    }

    /// <summary>
    /// Amounts are written out below 100,000 and shortened from there. Digits are cut, not rounded,
    /// so 999,999 is "999K" and a wallet never seems to hold more than it does. 1,234,567 keeps
    /// four decimals, 5,678,000 only two.
    /// </summary>
    [Theory]
    [InlineData(0, "0")]
    [InlineData(7, "7")]
    [InlineData(1_040, "1,040")]
    [InlineData(99_999, "99,999")]
    [InlineData(100_000, "100K")]
    [InlineData(999_999, "999K")]
    [InlineData(1_234_567, "1.2345M")]
    [InlineData(5_678_000, "5.67M")]
    [InlineData(12_345_678, "12.3M")]
    [InlineData(250_000_000, "250M")]
    public void Wallets_write_amounts_in_little_room(int amount, string text) => Assert.Equal(text, CurrencyTexts.FormatCurrencyValues(amount));

    [Fact]
    public void A_count_goes_on_from_where_the_last_one_ended()
    {
        var text = RectTransform.Create("Coins").AddComponent<Text>();
        var count = text.AddComponent<UITween_Add_Currency>();
        (count.From, count.Prefix) = (100, "+");
        count.PlayAdd(50);
        Frames(30);
        // About halfway from 100 to 150; the slice takes off the "+" before parsing.
        Assert.InRange(int.Parse(text.Value[1..], null), 120, 130);
        // Jumps to 150, from where the second count runs to 200. Starting at From again would end
        // at 150.
        count.StopToFinal();
        count.PlayAdd(50);
        Frames(70);
        Assert.Equal(("+200", false), (text.Value, count.IsPlaying));
    }

    [Fact]
    public void A_bar_tells_once_that_it_is_full()
    {
        var full = 0;
        var slider = RectTransform.Create("Bar").AddComponent<Slider>();
        var count = slider.AddComponent<UITween_Add_Slider>();
        count.OnFulfill.Add(() => full++);
        // The target lies beyond the end of the bar, which has to stop at 1 and report that once,
        // although frames go on.
        count.PlayTo(3);
        Frames(70);
        Assert.Equal((1, 1f), (full, slider.Value));
    }

    [Fact]
    public void A_flip_book_shows_one_tile_at_a_time()
    {
        var book = RectTransform.Create("Sheet").AddComponent<UITween_FlipBook>();
        (book.Tiles, book.FrameOverTime) = (new Vector2(4, 2), 0.5f);
        book.Play();
        // Half of the 4 * 2 tiles is tile 4 counted from 0, the first of the second row. Rows
        // count from the top but y from the bottom, hence y = 0.
        Assert.Equal(new Rect(0, 0, 0.25f, 0.5f), book.Tile);
        (book.Mode, book.RandomRow, book.StartFrame, book.FrameOverTime) = (SheetAnimation.SingleRow, false, 2, 0);
        book.Play();
        // Only the first row is in play now, and start frame 2 picks its third tile: x = 2 * 0.25,
        // y = 0.5.
        Assert.Equal(new Rect(0.5f, 0.5f, 0.25f, 0.5f), book.Tile);
    }
}
