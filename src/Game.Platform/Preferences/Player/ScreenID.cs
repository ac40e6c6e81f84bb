namespace Game.Platform.Preferences;

/// <summary>The main screens. The game remembers the last one.</summary>
public enum ScreenID { GameplaySummary, Store, MainMenu, CharSelector, BattlePass, CharDetails }
