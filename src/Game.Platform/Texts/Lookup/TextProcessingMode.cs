namespace Game.Platform.Texts;

/// <summary>Which letters of a text become capitals.</summary>
public enum TextProcessingMode { None, AllUpperCase, AllLowerCase, FirstUpperCase, TitleCase }
