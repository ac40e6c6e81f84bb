using Google.Protobuf;
using Google.Protobuf.Reflection;

namespace Game.Account.Configuration;

/// <summary>Finds impossible numbers by the names of their fields: negative
/// amounts, discounts above 100 %, times that end before they begin.</summary>
public static class NumberCheck
{
    private const string Start = "start", End = "end", Least = "min", Most = "max";

    /// <summary>The year 2100 in Unix seconds.</summary>
    private const double LatestTime = 4_102_444_800;

    /// <summary>The number that means "no limit", for the least and the most of something.</summary>
    private const int NoLimit = -1;

    /// <summary>The fields that may be below 0: the trophies that each place wins or loses, what items change, and the order of offers.</summary>
    private static readonly string[] Signed = ["row", "base", "statByLevel", "priority"];

    private static readonly string[] Times = [Start, End, "epoch"];

    public static EditedCheck Create() => new(null, static message => message.Descriptor.Fields.InDeclarationOrder().SelectMany(field => Find(message, field)));

    /// <summary>False for a time in milliseconds instead of seconds, since it would lie far in the future.</summary>
    public static bool IsTime(double number) => number < LatestTime;

    private static IEnumerable<EditedMistake> Find(IMessage message, FieldDescriptor field)
    {
        if (field.IsMap || field.FieldType is FieldType.String or FieldType.Message or FieldType.Enum or FieldType.Bool or FieldType.Bytes)
            yield break;

        var value = field.Accessor.GetValue(message);
        var numbers = (value as System.Collections.IEnumerable)?.Cast<object>().Select(ToNumber) ?? [ToNumber(value)];
        if (Names(field, "discount") && numbers.Where(static share => share is not (>= 0 and <= 1)).Select(static share => (double?)share).FirstOrDefault() is { } discount)
            yield return new EditedMistake(field.FieldNumber, FormattableString.Invariant($"a discount is a share of the price from 0 to 1, as 0.1 for 10 %, and not {discount}."));
        else if (!Signed.Contains(field.JsonName) && numbers.Any(number => number < 0 && !(number == NoLimit && (Names(field, Least) || Names(field, Most)))))
            yield return new EditedMistake(field.FieldNumber, $"\"{field.JsonName}\" cannot be below 0.");
        else if (field.FieldType is FieldType.Int64 or FieldType.UInt64 && Times.Any(name => Names(field, name)) && !numbers.All(IsTime))
            yield return new EditedMistake(field.FieldNumber, $"\"{field.JsonName}\" is in Unix seconds, and not in milliseconds.");
        else if (!field.IsRepeated && FindOther(message, field, End, Start) is { } start && ToNumber(value) is > 0 and var end && end <= start)
            yield return new EditedMistake(field.FieldNumber, $"\"{field.JsonName}\" is no later than the start, so nobody sees this.");
        else if (!field.IsRepeated && FindOther(message, field, Most, Least) is { } least && ToNumber(value) is > 0 and var most && most < least)
            yield return new EditedMistake(field.FieldNumber, $"\"{field.JsonName}\" is below the least.");
    }

    private static double ToNumber(object value) => Convert.ToDouble(value, System.Globalization.CultureInfo.InvariantCulture);

    private static bool Names(FieldDescriptor field, string word) => field.JsonName.Contains(word, StringComparison.OrdinalIgnoreCase);

    /// <summary>The value of the field with the other prefix, such as "startTime" for "endTime"; null if there is none.</summary>
    private static double? FindOther(IMessage message, FieldDescriptor field, string beginning, string otherBeginning)
    {
        if (!field.JsonName.StartsWith(beginning, StringComparison.OrdinalIgnoreCase))
            return null;

        var name = otherBeginning + field.JsonName[beginning.Length..];
        var other = message.Descriptor.Fields.InDeclarationOrder().FirstOrDefault(other => other.JsonName.Equals(name, StringComparison.OrdinalIgnoreCase));
        return other is { IsRepeated: false } && other.FieldType == field.FieldType ? ToNumber(other.Accessor.GetValue(message)) : null;
    }
}
