using Engine.Ui;

namespace Game.Screens.Characters;

/// <summary>What an animal takes into the next match: its level, its instinct and its items. <c>&lt;CharNameplate character="{Animal}" onItems="ShowItems"/&gt;</c></summary>
public sealed partial class CharNameplate : UiBehaviour
{
    [Bind] public partial ShownCharacter? Character { get; set; }

    /// <summary>It leads the player's team.</summary>
    [Bind] public partial bool IsLeader { get; set; }

    [Bind] public string Id => Character?.Id ?? "";

    /// <summary>The player has tapped its items.</summary>
    [Field] public ObjectEvent OnItems { get; private set; } = new();

    [Handler] private void ShowItems() => OnItems.Invoke();
}
