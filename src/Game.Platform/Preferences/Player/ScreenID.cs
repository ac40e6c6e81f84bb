namespace Game.Platform.Preferences;

/// <summary>The main screens, of which the last one shown is remembered.</summary>
public enum ScreenID { GameplaySummary, Store, MainMenu, CharSelector, BattlePass, CharDetails }
