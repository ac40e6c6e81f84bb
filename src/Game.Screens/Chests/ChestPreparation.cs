using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Chests;

/// <summary>Makes ready what the first chest needs while the player looks at home, so that it opens without a jerk.</summary>
[InMenus]
internal sealed partial class ChestPreparation : IDisposable
{
    /// <summary>The shop has made itself ready by then.</summary>
    private const double Quiet = 4;

    [Dependency] private partial AssetDatabase Assets { get; }
    [Dependency] private partial Menus Menus { get; }

    private bool _isOver;

    public ChestPreparation() => Prepare().Forget();

    public void Dispose() => _isOver = true;

    private async Task Prepare()
    {
        await GameTask.Delay(Quiet, Clock.Unscaled);
        foreach (var part in (Action[])[() => Assets.Load<SceneObject>("OpenChestView"), () => Assets.Load<SceneObject>("ChestStage"), () => _ = Assets.Load<Sprite>("rays")?.Texture])
        {
            if (_isOver || !Menus.IsAtHome)
                return;

            part();
            await GameTask.NextFrame();
        }
    }
}
