using System.Numerics;
using Engine.Ui;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Screens.Matches;

/// <summary>Shows players with infrared vision on the landing map where weapons and med-kits lie.</summary>
public sealed partial class MatchmakingInfraredVision : UiBehaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }

    private readonly Dictionary<uint, (RectTransform Icon, Vector2 Place)> _shown = [];

    [Part] private Image _icon = null!;

    /// <summary>Asks the player's own sight for news, and keeps all icons in their places.</summary>
    /// <param name="project">Finds a place of the ground on the map, from its lower left corner.</param>
    public void UpdateData(Func<Vector2, Vector2> project)
    {
        var player = MainPlayer?.Behaviour;
        if (player.Exists() && player.MiniMapModifier.IsInfraredVisionEnabled)
        {
            foreach (var seen in player.GetMinimapInfraredData() ?? [])
            {
                if (!seen.IsPlayer && !_shown.ContainsKey(seen.NetId))
                    Show(seen.NetId, GameCore.Config.SkillsConfig.GetInfraredIcon(seen.Profile.Category, seen.Profile.SubCategory, seen.Profile.Rarity), seen.LastPosition.ToVector2());
            }
        }

        foreach (var (icon, place) in _shown.Values)
            icon.AnchoredPosition = project(place);
    }

    /// <summary>Adds an icon, which stays: nothing moves or disappears before the match begins.</summary>
    public void Show(uint netId, Sprite? picture, Vector2 place)
    {
        var icon = _icon.SceneObject.Instantiate(SceneObject).GetComponent<Image>()!;
        icon.Sprite = picture;
        icon.SceneObject.SetActive(true);
        _shown.Add(netId, (icon.RectTransform, place));
    }
}
