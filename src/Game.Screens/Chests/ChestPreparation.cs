/*
 * Hands its base class three separate loading steps, for the opening view, its stage and the rays,
 * whose texture is read as well.
 */
using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Chests;

/// <summary>Loads the ceremony of chests in advance.</summary>
[InMenus]
internal sealed partial class ChestPreparation() : Preparation(quiet: 4)
{
    [Dependency] private partial AssetDatabase Assets { get; }

    protected override IReadOnlyList<Action> Parts => [() => Assets.Load<SceneObject>("OpenChestView"), () => Assets.Load<SceneObject>("ChestStage"), () => _ = Assets.Load<Sprite>("rays")?.Texture];
}
