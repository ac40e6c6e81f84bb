namespace Game.Platform.Texts;

/// <summary>Which letters of a text are shown as capitals.</summary>
public enum TextProcessingMode { None, AllUpperCase, AllLowerCase, FirstUpperCase, TitleCase }
