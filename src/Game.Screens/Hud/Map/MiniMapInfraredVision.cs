using System.Numerics;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;

namespace Game.Screens.Hud;

/// <summary>Shows on the map what a player with infrared vision detects nearby: opponents with their health, guards, weapons and med-kits.</summary>
public sealed partial class MiniMapInfraredVision : UiBehaviour
{
    private const float MedKitScale = 0.8f;
    private const int HighestLayer = 3;

    /// <summary>Seconds without a report after which the icons disappear. The server reports twice a second, but sends nothing when nobody is near.</summary>
    private const float SecondsToForget = 1.2f;

    /// <summary>Replaces the player's face on the map, and rotates with the player.</summary>
    [Field] private Sprite _infraredPlayerIcon = null!;

    [Field] private PanelLook _opponentLook = null!;

    /// <summary>The parent of the icons, below those of the player's team. It is visible on the closed map as well.</summary>
    [Field] private RectTransform _things = null!;

    private readonly Dictionary<uint, (MinimapIcon Icon, InfraredNetworkData Data)> _shown = [];
    private readonly List<uint> _gone = [];
    private Sprite? _face;
    private float _sinceReport;

    /// <param name="map">The map that shows the icons.</param>
    /// <param name="player">The player with infrared vision.</param>
    /// <param name="playerIcon">The player's own icon.</param>
    public void UpdateData(MiniMapViewController map, PlayerController player, MinimapIcon playerIcon)
    {
        var isEnabled = player.MiniMapModifier.IsInfraredVisionEnabled && !player.IsGuard;
        ShowPlayer(playerIcon, isEnabled, player);
        SceneObject.SetActive(isEnabled && !map.IsClosed);
        RectTransform.SizeDelta = new Vector2(map.Project(player.MiniMapModifier.InfraredRadius) * 2);
        RectTransform.AnchoredPosition = playerIcon.RectTransform.AnchoredPosition;
        _sinceReport += Runtime.Current.Time.Delta;
        if (isEnabled && player.GetMinimapInfraredData() is { } seen)
            Show(map, seen);
        else if (!isEnabled || _sinceReport > SecondsToForget)
            Forget(map, []);

        foreach (var (icon, data) in _shown.Values)
            icon.RectTransform.AnchoredPosition = map.Project(data.LastPosition);
    }

    /// <summary>The drawing order by importance: guards at the bottom, then weapons, opponents and med-kits.</summary>
    private static int LayerOf(InfraredNetworkData data) =>
        data.IsGuard ? 0 : data.IsPlayer ? 2 : data.Profile.Category == SkillCategory.MedKit ? HighestLayer : 1;

    private void ShowPlayer(MinimapIcon icon, bool isEnabled, PlayerController player)
    {
        if (isEnabled && icon.Image.Sprite != _infraredPlayerIcon)
            (_face, icon.Image.Sprite) = (icon.Image.Sprite, _infraredPlayerIcon);
        else if (!isEnabled && icon.Image.Sprite == _infraredPlayerIcon)
            icon.Image.Sprite = _face;

        icon.Image.RectTransform.LocalEulerAngles = new Vector3(0, 0, isEnabled ? -Rotation.YawOf(player.Transform.Forward) : 0);
    }

    private void Show(MiniMapViewController map, IReadOnlyList<InfraredNetworkData> seen)
    {
        _sinceReport = 0;
        Forget(map, seen);
        foreach (var data in seen)
        {
            var icon = _shown.TryGetValue(data.NetId, out var known) ? known.Icon : Create(map, data);
            _shown[data.NetId] = (icon, data);
            if (data is { IsPlayer: true, IsGuard: false })
                icon.UpdateHealth(data.HealthPercentage);
        }

        for (var layer = 0; layer <= HighestLayer; layer++)
        {
            foreach (var (icon, data) in _shown.Values)
            {
                if (LayerOf(data) == layer)
                    icon.Transform.SetAsLastSibling();
            }
        }
    }

    private MinimapIcon Create(MiniMapViewController map, InfraredNetworkData data)
    {
        var profile = data.Profile;
        var config = GameCore.Config;
        var icon = map.CreateIcon(
            _things,
            data.IsPlayer ? config.Find<CharactersConfigObject>()!.GetCharIcon(profile.Key ?? "") : config.SkillsConfig.GetInfraredIcon(profile.Category, profile.SubCategory, profile.Rarity),
            data.IsPlayer ? _opponentLook : null);
        icon.Transform.LocalScale = new Vector3(profile.Category == SkillCategory.MedKit ? MedKitScale : 1);
        return icon;
    }

    private void Forget(MiniMapViewController map, IReadOnlyList<InfraredNetworkData> seen)
    {
        _gone.Clear();
        _gone.AddRange(_shown.Keys);
        foreach (var data in seen)
            _gone.Remove(data.NetId);

        foreach (var netId in _gone)
        {
            _shown.Remove(netId, out var known);
            map.ReturnIcon(known.Icon);
        }
    }
}
