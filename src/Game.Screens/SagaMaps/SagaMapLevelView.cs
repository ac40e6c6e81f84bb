/*
 * Turns a level's view model into the look, flag and effects of its map button. Setup is the entry
 * point: it stores the new model, then compares it with the one before to decide which animations
 * play. The bound properties are worked out from Model, and their state patterns are false while
 * it is null.
 */
using Engine.Ui;
using Game.Account.SagaMaps;
using Game.Match.Animals;
using Game.Match.Stickers;
using Game.Platform.Sound;
using Game.Platform.Tweens;

namespace Game.Screens.SagaMaps;

/// <summary>The button of a level on the map. A flag shows when the player can do something there.</summary>
public sealed partial class SagaMapLevelView : Button, IFloating
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string Opened = "open", Unlocked = "unlock";

    [Part] private CanvasGroup _visibility = null!;
    [Part] private UITween_ActionPlayer _flag = null!;
    [Part] private UITween_ActionPlayer _fireworks = null!;
    [Field] private PanelLook? _open;
    [Field] private PanelLook? _chosen;
    [Field] private PanelLook? _locked;
    [Field] private PanelLook? _done;

    [Bind] public partial SagaMapLevelViewModel? Model { get; private set; }

    [Bind] public bool IsOpen => Model is { State: SagaMapLevelStateEnum.Unlocked };
    [Bind] public bool IsLocked => Model is { State: SagaMapLevelStateEnum.Locked };
    [Bind] public bool IsDone => Model is { State: SagaMapLevelStateEnum.Completed };
    [Bind] public bool HasRewards => Model is { State: SagaMapLevelStateEnum.Unlocked, HasRewardsToClaim: true };
    [Bind] public bool IsChosen => Model is { State: SagaMapLevelStateEnum.Unlocked, HasRewardsToClaim: false, Selected: true };
    /// <summary>
    /// The first match wins, in the order done, locked, selected, open. A selected level with
    /// rewards to claim still gets _chosen, although IsChosen is false for it.
    /// </summary>
    [Bind] public PanelLook? Look => IsDone ? _done : IsLocked ? _locked : Model is { Selected: true } ? _chosen : _open;

    /// <summary>A picture of the animal, where the graphics quality is too low for models.</summary>
    [Bind] public Sprite? Picture => Model != null && CharacterObject.LowQuality ? FindPicture(Model.CharId, IsLocked) : null;

    public void Setup(SagaMapLevelViewModel model)
    {
        // Both must be read before Model is replaced, because HasFlag is computed from it.
        var (hadFlag, before) = (HasFlag, Model);
        Model = model;
        // The first Setup has no earlier model, so a level that is already news then sets off no
        // fireworks.
        if (model.IsNews && before is { IsNews: false })
        {
            _fireworks.PlayActionByName(Unlocked);
            SoundsManager.Play(SoundType.StarPlacement, SceneObject);
        }

        // Plays only when the flag newly appears, which includes the first Setup. From locked to
        // unlocked with rewards it stays up, so nothing plays.
        if (HasFlag && !hadFlag)
            _flag.PlayActionByName(Opened);
    }

    /// <summary>Hides the button without deactivating it, so that scrolling costs no layout.</summary>
    public void SetVisible(bool isVisible) => _visibility.Alpha = isVisible ? 1 : 0;

    private bool HasFlag => HasRewards || IsChosen || IsLocked;

    private static Sprite? FindPicture(string charId, bool isLocked) =>
        Assets.Load<StickersConfigObject>("StickersConfigData")!.GetStickerData($"{charId}_skin0_type{(isLocked ? 1 : 0)}", hasBattlePass: false).SpriteSticker?.Invoke();
}
