using Engine.Ui;
using Game.Screens.Hud;
using Game.Testing;

namespace Game.Screens.Tests.Hud;

public sealed class DangerTests : RuntimeTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Hits_that_come_quickly_hold_the_red_sides(bool isWeakThen)
    {
        ContentTypes.Include(typeof(GameplayDangerView).Assembly);
        var view = Runtime.Get<AssetDatabase>().Load<GameplayDangerView>()!.SceneObject.Instantiate().GetComponent<GameplayDangerView>()!;
        var sides = view.GetComponentInChildren<CanvasGroup>()!;
        Frames(2);
        var opacities = new List<float>();
        for (var frame = 0; frame < 240; frame++)
        {
            if (frame % 12 == 0 && frame <= 120)
                view.PlayAnim(isLoop: isWeakThen && frame == 120, duration: 1);

            Frames(1);
            opacities.Add(sides.Alpha);
        }

        Assert.All(opacities[12..120], static opacity => Assert.InRange(opacity, 0.8f, 1));
        Assert.Equal(isWeakThen, opacities[^60..].Max() > 0.8f);
        Assert.All(opacities.Zip(opacities.Skip(1)), static step => Assert.InRange(step.Second - step.First, -0.1f, 0.4f));
    }
}
