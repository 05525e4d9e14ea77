/*
 * Sorts links by length into three grades, using two inclusive lower bounds.
 */
namespace Orvane;

/// <summary>How much more long links do.</summary>
public static class Grades
{
    private const int Second = 8;
    private const int Third = 15;

    /// <summary>
    /// Holds for third-grade links too, so whoever tells the grades apart must ask for the third
    /// first.
    /// </summary>
    public static bool LinkCountGrade2(int linkCount) => linkCount >= Second;

    public static bool LinkCountGrade3(int linkCount) => linkCount >= Third;

    /// <summary>
    /// 7 gives 1, 8 and 14 give 2, 15 gives 3.
    /// </summary>
    public static int Of(int linkCount) => LinkCountGrade3(linkCount) ? 3 : LinkCountGrade2(linkCount) ? 2 : 1;

    /// <summary>Percent of a blow.</summary>
    public static int getHurtEnemyPercent(int linkNum) => LinkCountGrade3(linkNum) ? 200 : LinkCountGrade2(linkNum) ? 150 : 100;
}
