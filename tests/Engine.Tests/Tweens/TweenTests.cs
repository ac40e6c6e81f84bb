using System.Numerics;
using Engine.Physics;
using Engine.Ui;

namespace Engine.Tests.Tweens;

public sealed class TweenTests : RuntimeTest
{
    private readonly List<string> _calls = [];
    private readonly Transform _transform;

    public TweenTests() => _transform = new SceneObject("Thing").Transform;

    public override void Dispose()
    {
        Assert.Empty(Logged);
        base.Dispose();
    }

    [Fact]
    public void ATweenBeginsWhereItsTargetIsAndEndsExactly()
    {
        _transform.TweenLocalMove(new Vector3(10, 0, 0), 0.5f).Delay(0.5f).Ease(Ease.Linear);
        _transform.LocalPosition = new Vector3(0, 4, 0);
        Frames(29);
        Assert.Equal(new Vector3(0, 4, 0), _transform.LocalPosition);
        Frames(16);
        Assert.Equal(5, _transform.LocalPosition.X, 0.01f);
        Assert.True(Tween.Any(_transform.SceneObject));
        Frames(15);
        Assert.Equal(new Vector3(10, 0, 0), _transform.LocalPosition);
        Assert.False(Tween.Any(_transform));
    }

    [Theory]
    [InlineData(LoopMode.Restart, 15, 0.5f, 1)]
    [InlineData(LoopMode.Yoyo, 40, 0.6667f, 0)]
    [InlineData(LoopMode.Incremental, 45, 1.5f, 2)]
    public void LoopsGoOnAsTheirModeSays(LoopMode mode, int frames, float value, float end)
    {
        _transform.TweenLocalMove(Vector3.UnitX, 0.5f).Ease(Ease.Linear).Loops(2, mode);
        Frames(frames);
        Assert.Equal(value, _transform.LocalPosition.X, 0.001f);
        Frames(61 - frames);
        Assert.Equal(end, _transform.LocalPosition.X, 0.001f);
    }

    [Fact]
    public void APullMovesWhoStillWalks()
    {
        var walker = _transform.SceneObject.AddComponent<Rigidbody>();
        var pull = walker.TweenMove(new Vector3(2, 0, 0), 0.5f).Additive().Ease(Ease.Linear);
        walker.Velocity = new Vector3(0, 0, 4);
        Frames(20);
        Assert.Equal((true, false), (Tween.Any(walker), Tween.Any(_transform)));
        Frames(11);
        Assert.False(pull.IsAlive);
        walker.Velocity = Vector3.Zero;
        Assert.Equal(2, walker.Position.X, 0.001f);
        Assert.Equal(31 / 15f, walker.Position.Z, 0.001f);
        Assert.Equal(walker.Position, walker.Transform.Position);

        // A killed tween stops where it is, and the distance that it has already added stays.
        walker.TweenMove(Vector3.UnitX, 0.5f).Additive().Ease(Ease.Linear);
        Frames(15);
        Tween.Kill(walker);
        Frames(5);
        Assert.Equal(2.5f, walker.Position.X, 0.001f);
    }

    [Fact]
    public void SequencesRunTheirStepsInTime()
    {
        var sequence = Tween.Sequence()
            .Append(Note("first"))
            .Append(_transform.TweenLocalMove(Vector3.UnitX, 0.1f).OnComplete(Note("moved")))
            .Join(_transform.TweenScale(2, 0.2f).OnComplete(Note("scaled")))
            .AppendPause(0.1f)
            .Append(Note("last"))
            .Insert(0.15f, Note("inserted"))
            .OnComplete(Note("complete"))
            .OnKill(Note("killed"));
        Assert.Empty(_calls);
        Frames(1);
        Assert.Equal(["first"], _calls);
        Frames(16);
        Assert.Equal(["first", "moved", "inserted", "scaled"], _calls);
        Frames(1);
        Assert.Equal(["last", "complete", "killed"], _calls[4..]);
        Assert.False(sequence.IsAlive);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void SequencesThatEndInTheirFirstFrameLeaveNothingBehind(bool isKilled)
    {
        var sequence = Tween.Sequence().Append(() => _calls.Add("called"));
        if (isKilled)
            sequence.Append(_transform.TweenLocalMove(Vector3.UnitX, 1)).Kill();

        Frames(4);
        Assert.Equal(isKilled ? [] : ["called"], _calls);
        _calls.Clear();

        // Each of these tweens captures a variable of its own.
        for (var i = 0; i < 6; i++)
        {
            var number = i;
            Tween.After(0.01f, () => _calls.Add($"{number}"));
        }

        Frames(4);
        Assert.Equal(["0", "1", "2", "3", "4", "5"], _calls.Order());
    }

    [Fact]
    public void AKeptSequencePausesAndReplaysWithEveryCallback()
    {
        var value = -1f;
        var sequence = Tween.Sequence()
            .Append(Note("first"))
            .Append(Tween.Value(2, 5, 0.1f, set => value = set))
            .Append(Note("last"))
            .Keep()
            .Pause();
        Frames(10);
        Assert.Empty(_calls);
        for (var i = 1; i <= 2; i++)
        {
            sequence.Restart();
            Assert.Equal(2 * (i - 1), _calls.Count);
            Assert.Equal(i == 1 ? -1 : 5, value);
            Frames(1);
            Assert.InRange(value, 2, 4);
            Frames(9);
            Assert.Equal(2 * i, _calls.Count);
        }

        sequence.Restart();
        Frames(2);
        sequence.Pause();
        Assert.InRange(sequence.Elapsed, 0.01f, 0.04f);
        Frames(10);
        Assert.Equal(["first", "last", "first", "last", "first"], _calls);
    }

    [Fact]
    public void LoopingSequencesBringTheirTargetsBack()
    {
        var seen = new List<float>();
        Tween.Sequence()
            .Append(_transform.TweenLocalMove(Vector3.UnitX, 0.1f).Ease(Ease.Linear))
            .Append(_transform.TweenLocalMove(Vector3.UnitX * 3, 0.1f).Ease(Ease.Linear))
            .Append(Note("turn"))
            .Loops(3, LoopMode.Yoyo);
        for (var i = 0; i < 6; i++)
        {
            Frames(6);
            seen.Add(MathF.Round(_transform.LocalPosition.X, 2));
        }

        Assert.Equal([1, 3, 1, 0, 1, 3], seen);
        Assert.Equal(3, _calls.Count);
    }

    [Fact]
    public void KillingLeavesTheValueAndCompletingTakesItToTheEnd()
    {
        var killed = _transform.TweenLocalMove(Vector3.UnitX, 1).OnComplete(Note("complete")).OnKill(Note("killed"));
        Frames(10);
        var place = _transform.LocalPosition.X;
        killed.Kill();
        Assert.Equal(["killed"], _calls);
        Frames(10);
        Assert.Equal(place, _transform.LocalPosition.X);

        _transform.TweenScale(3, 1).Delay(5).OnComplete(Note("complete")).OnKill(Note("killed"));
        killed.Kill();
        Assert.Single(_calls);
        Tween.Complete(_transform);
        Assert.Equal(new Vector3(3), _transform.LocalScale);
        Assert.Equal(["killed", "complete", "killed"], _calls);

        Tween.Sequence().AppendPause(1).Append(Note("skipped")).OnComplete(Note("over")).Complete();
        Assert.Equal("over", _calls[^1]);
        Assert.DoesNotContain("skipped", _calls);
    }

    [Fact]
    public void DestroyedTargetsEndTheirTweens()
    {
        var direct = _transform.TweenScale(3, 1).OnKill(Note("direct"));
        var inside = Tween.Sequence().AppendPause(0.5f).Append(_transform.TweenScale(3, 1));
        var linked = Tween.Value(0, 1, 1, static _ => { }).For(_transform.SceneObject);
        _transform.SceneObject.DestroyNow();
        Frames(1);
        Assert.False(direct.IsAlive || inside.IsAlive || linked.IsAlive);
        Assert.Equal(["direct"], _calls);
    }

    [Fact]
    public void DeviationsReturnExactly()
    {
        var reach = 0f;
        _transform.LocalScale = new Vector3(0.7f);
        _transform.PunchScale(new Vector3(0.2f), 0.5f).OnUpdate(() => reach = MathF.Max(reach, _transform.LocalScale.X));
        _transform.ShakePosition(new Vector3(1, 1, 0), 0.5f);
        _transform.TweenTurn(new Vector3(0, 360, 0), 0.5f);
        Frames(5);
        Assert.NotEqual(Vector3.Zero, _transform.LocalPosition);
        Frames(26);
        Assert.Equal(new Vector3(0.7f), _transform.LocalScale);
        Assert.Equal(Vector3.Zero, _transform.LocalPosition);
        Assert.Equal(1, MathF.Abs(_transform.LocalRotation.W), 1e-4f);
        Assert.InRange(reach, 0.8f, 0.9f);
    }

    [Fact]
    public void CanvasPropertiesChangeSideBySide()
    {
        var rectangle = RectTransform.Create("Badge");
        var image = rectangle.AddComponent<Image>();
        image.Color = new Color(0, 0, 0, 0);
        rectangle.TweenAnchoredMove(new Vector2(30, -10), 0.1f);
        image.TweenColor(Color.White, 0.2f);
        image.TweenFade(0.5f, 0.1f).Delay(0.2f);
        image.TweenFill(0.25f, 0.1f);
        Frames(20);
        Assert.Equal(new Vector2(30, -10), rectangle.AnchoredPosition);
        Assert.Equal(new Color(1, 1, 1, 0.5f), image.Color);
        Assert.Equal(0.25f, image.FillAmount);
    }

    [Fact]
    public void TweensCanIgnoreTheTimeScale()
    {
        Runtime.Time.Scale = 0;
        Tween.After(0.1f, Note("scaled")).On(Clock.Scaled);
        Tween.After(0.1f, Note("unscaled"));
        Tween.After(0.1f, Note("real")).On(Clock.Real);
        Frames(10);
        RealClock.Advance(1);
        Frames(1);
        Assert.Equal(["unscaled", "real"], _calls);
    }

    [Fact]
    public void RepeatedTweensMakeNoGarbage()
    {
        for (var i = 0; i < 50; i++)
            Play();

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 50; i++)
            Play();

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);

        void Play()
        {
            Tween.Sequence().Append(_transform.TweenScale(2, 0.02f).Ease(Ease.OutBack)).Join(_transform.PunchAngles(Vector3.One, 0.01f));
            Frames(2);
        }
    }

    [Fact]
    public void EveryEaseRunsFromStartToEndAndOutMirrorsIn()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal(0, Easing.Evaluate(ease, 0));
            Assert.Equal(1, Easing.Evaluate(ease, 1));
            Assert.True(MathF.Abs(Easing.Evaluate(ease, 0.0001f)) < 0.02f, ease.ToString());
            Assert.True(MathF.Abs(1 - Easing.Evaluate(ease, 0.9999f)) < 0.02f, ease.ToString());
        }

        Assert.Equal(0.25f, Easing.Evaluate(Ease.InQuad, 0.5f));
        Assert.Equal(0.75f, Easing.Evaluate(Ease.OutQuad, 0.5f));
        Assert.Equal(8 * 0.25f * 0.25f * 0.25f * 0.25f, Easing.Evaluate(Ease.InOutQuart, 0.25f), 1e-6f);
        Assert.True(Easing.Evaluate(Ease.OutBack, 0.7f) > 1.05f);
    }

    private Action Note(string text) => () => _calls.Add(text);
}
