namespace Engine.Ui;

/// <summary>Neighbouring characters of one look; the scale is relative to the text's own size.</summary>
internal readonly record struct TextRun(int Start, float Scale, bool IsBold, Color32? Color);
